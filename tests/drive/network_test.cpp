// Scenario tests of the game with its simulated servers, which run inside the game or as a separate program.
// In some tests, the servers fail.
#include <signal.h>

#include <cstdio>

#include "content/delivery/resources_provider.h"
#include "content/network/ping_controller.h"
#include "content/network/server_addresses.h"
#include "core/services/project_context.h"
#include "core/settings/config_controller.h"
#include "engine/engine.h"
#include "engine/web/in_process_transport.h"
#include "game/flow/absence/network_manager.h"
#include "platform/services/feature_config.h"
#include "tests/core/temporary_folder.h"
#include "tests/support/folders.h"
#include "tests/support/made_pack.h"
#include "tests/support/players.h"
#include "tests/support/scenario.h"
#include "ui/texts/fonts_controller.h"
#include "ui/views/progress_windows.h"
#include "ui/windows/window_history_manager.h"
#include "ui/windows/windows_manager.h"

namespace drive {
namespace {

class NetworkScenario : public test::ScenarioTest {
 protected:
  NetworkScenario() { setup.features.emplace(); }
  template <class T>
  static T& Service() {
    return core::ProjectContext::Get<T>();
  }

  content::WebRequestResponse AskTheTime() {
    std::optional<content::WebRequestResponse> answer;
    Service<content::IWebRequestProvider>().Get(
        *content::ServerSettings::GetLink("Tournaments") + "/timestamp", {.TimeOut = 5},
        [&](auto response) { answer = response; });
    WaitUntil("the time", [&] { return answer.has_value(); });
    return *answer;
  }
  bool Ping() {
    content::PingController ping(Engine(), Service<content::IApplication>(), false);
    ping.Initialize(content::PingSettings::Default());
    std::optional<bool> answer;
    ping.Ping([&](bool hasInternet) { answer = hasInternet; });
    WaitUntil("the ping", [&] { return answer.has_value(); });
    return *answer;
  }
  std::string TakeRequests() { return Do("requests").Get("requests").ToText(); }
  base::Path DatabaseAtSupport(const base::Path& state) const {
    return state / "support" / Service<content::IApplication>().Euid() / "db.sqlite";
  }
};

TEST_F(NetworkScenario, TheServersKeepTheTrueTimeWhateverTheDeviceSays) {
  Start();
  Later(test::Day);
  Do("clock -864000");
  KillAndStart(0);
  EXPECT_EQ(Now().Day(), 1);
  const auto answer = AskTheTime();
  EXPECT_NEAR(std::stod(answer.GetText()), 1773136800 + test::Day, 20);
  EXPECT_EQ(answer.GetHeader("X-Vard-Time"), answer.GetText());
}

TEST_F(NetworkScenario, AServiceFailsAsItIsTold) {
  Start();
  EXPECT_EQ(TakeRequests(),
            R"([{"method":"GET","status":200,"url":"https://servers.sudoku.example/content/api/v2/coord"}])");
  struct Case {
    std::string command;
    const char* error;
    bool isTime;
    double seconds;
  };
  for (const Case& each :
       {Case{"tournaments 503", "HTTP/1.1 503", false, 0}, Case{"all hang", "Request timeout", false, 5},
        Case{"tournaments cut", "Transferred a partial file", false, 0}, Case{"all garbage", "", false, 0},
        Case{"tournaments slow", "", true, 4}, Case{"all none", "", true, 0}, Case{"cdn 500", "", true, 0}}) {
    Do("fail " + each.command);
    const double start = Engine().Time();
    const auto answer = AskTheTime();
    EXPECT_EQ(answer.Error, each.error) << each.command;
    EXPECT_EQ(answer.Success && answer.GetText().starts_with("1773"), each.isTime) << each.command;
    EXPECT_NEAR(Engine().Time() - start, each.seconds, 0.3) << each.command;
  }
  for (const char* wrong : {"fail nobody 500", "fail all 200", "fail all", "network maybe", "clock 1e300"})
    EXPECT_NE(TryCommand(wrong), "") << wrong;
}

TEST_F(NetworkScenario, OfflineNothingLeavesTheDevice) {
  setup.options = "--offline";
  Start();
  EXPECT_FALSE(Ping());
  EXPECT_EQ(AskTheTime().Error, "No connection");
  EXPECT_EQ(TakeRequests(), "[]");
  Do("network on");
  Do("fail all hang");
  EXPECT_TRUE(Ping());
}

TEST_F(NetworkScenario, TheMenuComesAsFastWhenEveryServerHangs) {
  setup.features.reset();
  std::vector<std::uint32_t> frames;
  for (const std::string how : {"hang", "none"}) {
    Launch();
    Do("fail all " + how);
    WaitUntil("the menu", [this] { return std::ranges::count(Stack(), "start") > 0; });
    frames.push_back(Engine().FrameNumber());
    Kill();
    std::filesystem::remove_all(Folder());
  }
  EXPECT_EQ(frames[0], frames[1]);
}

TEST_F(NetworkScenario, TheSupportLinkSendsAllFilesBehindOneWindow) {
  Start();
  base::WriteFileSafely(Folder() / "files/sudoku.db", std::string(512, 'x'));
  Do("fail support slow");
  Do("link vardimontsudoku://dump");
  Wait(1);
  Back();
  EXPECT_THAT(Stack(), testing::ElementsAre("start", "upload_file_popup"));
  EXPECT_EQ(Read("percent"), "100%");
  SaveScreenshot("upload");
  WaitForScreen("start");
  const base::Path database = DatabaseAtSupport(Folder() / "servers");
  EXPECT_THAT(*base::ReadText(database), testing::StartsWith("SQLite format 3"));
  EXPECT_EQ(base::ReadText(database.parent_path() / "sudoku.db"), std::string(512, 'x'));

  Do("fail support 500");
  std::int64_t status = 0;
  Service<game::NetworkManager>().UploadFile(
      database, Service<content::ServerAddresses>().SupportUpload + "/", true, {},
      [&](const std::string&, std::int64_t code) { status = code; });
  EXPECT_EQ(Read("percent"), "0%");
  Wait(1);
  EXPECT_EQ(status, 500);
  EXPECT_THAT(Stack(), testing::ElementsAre("start"));
  EXPECT_TRUE(CanTap("start"));
}

TEST_F(NetworkScenario, TheTransferWindowGlidesToItsValue) {
  for (const test::Player& player : test::Players) {
    setup.player = &player;
    Start();
    auto* window = Service<ui::AdditionalWindowsManagerProvider>()
                       .WindowsManager->Open<ui::DataTransferWindowController>(true);
    window->UpdateValue(0.5f);
    Wait(1.0 / 60);
    EXPECT_NEAR(PlaceOf("bar/fill").width / PlaceOf("bar").width, 0.4, 0.01);
    Back();
    SaveScreenshot("transfer_" + std::to_string(&player - &test::Players[0]));
    window->UpdateValue(7);
    Wait(0.2);
    EXPECT_NEAR(PlaceOf("bar/fill").width, PlaceOf("bar").width, 0.5);
    EXPECT_EQ(Screen(), "data_transfer_popup");
    Kill();
  }
}

TEST_F(NetworkScenario, AGarbledFontPackageIsNotKept) {
  Start();
  base::Bytes served(100, 'x');
  Engine().GetWeb().SetTransport(
      std::make_unique<engine::InProcessTransport>(Engine(), [&](const auto& request) {
        const std::string list = R"([{"resource_id":"font","etag":"1","url":"font"}])";
        return engine::ServerResponse{
            .body = request.address.ends_with("/font") ? served : base::Bytes(list.begin(), list.end())};
      }));
  auto& packages = Service<ui::IFontPackages>();
  int arrivals = 0;
  packages.Download("font", [&] { ++arrivals; });
  Wait(1);
  EXPECT_EQ(packages.GetResourcePath("font"), std::nullopt);
  served = test::CreatePack({{"a.txt", "a"}});
  packages.Download("font", [&] { ++arrivals; });
  Wait(1);
  EXPECT_EQ(arrivals, 1);
  EXPECT_EQ(base::ReadFile(packages.GetResourcePath("font").value()), served);
}

TEST_F(NetworkScenario, TheFurtherConfigurationsAreFoundByName) {
  for (const auto& [name, value, number, hasMe] : {std::tuple{"holiday", "best_scores_type", 1, true},
                                                   {"ads", "userprogress_type", 1, true},
                                                   {"returning", "best_scores_type", 2, false}}) {
    setup.options = std::string("--config ") + name;
    Start();
    EXPECT_EQ(Service<core::IConfigController>().GetConfigValue(value, 0), number) << name;
    EXPECT_EQ(Service<platform::FeatureConfig>().RuntimeEnabled(platform::Feature::Me), hasMe) << name;
    Kill();
    std::filesystem::remove_all(Folder());
  }
  setup.options.clear();
  setup.overlay = R"({"features": {"Mee": false}})";
  ExpectError("unknown feature \"Mee\"");
  EXPECT_THROW(Launch(), std::runtime_error);
}

// Runs the simulated servers as a separate program, `sudoku-server`. It stores its state in `folder`.
class RunningServer {
 public:
  explicit RunningServer(const base::Path& folder) {
    const std::string command = "echo $$ && exec " + Quoted(base::ProgramFolder() / "sudoku-server") +
                                " --config ads --now 2030-01-01T00:00:00Z --data " + Quoted(folder);
    _output = popen(command.c_str(), "r");
    char address[100] = "";
    EXPECT_EQ(std::fscanf(_output, "%d %99s", &_process, address), 2);
    root = address;
  }
  ~RunningServer() {
    if (_process > 0) kill(_process, SIGKILL);
    pclose(_output);
  }
  std::string root;

 private:
  static std::string Quoted(const base::Path& path) {
    return "'" + base::Replace(path.string(), "'", R"('\'')") + "'";
  }

  std::FILE* _output;
  int _process = 0;
};

TEST_F(NetworkScenario, TheSameGameRunsAgainstTheServerProgram) {
  const core::TemporaryFolder state;
  std::optional<RunningServer> server(std::in_place, state.path);
  setup.options = "--server " + server->root + "/";
  Start();
  EXPECT_NEAR(std::stod(AskTheTime().GetText()), 1893456000, 120);
  EXPECT_TRUE(Ping());
  EXPECT_NE(TryCommand("fail all hang"), "");

  // This file is large enough to arrive in many parts.
  const std::string big = "events/holiday/resources.pack";
  std::string received;
  Service<content::ResourcesProvider>().GetResourceAsBytesArray(
      big, {[&](const base::Bytes& bytes) { received = base::AsText(bytes); }});
  WaitUntil("the download", [&] { return !received.empty(); });
  EXPECT_TRUE(received == base::ReadText(base::ProgramFolder() / "served" / big));

  // Both the request body and the response are compressed.
  engine::Headers headers;
  for (const engine::SentRequest& sent : Engine().GetWeb().TakeSentRequests())
    if (sent.method == engine::Method::Post) headers = sent.headers;
  const std::string body = R"({")" + big + R"(":""})";
  Service<content::IWebRequestProvider>().Post(server->root + "/content/api/v2/content",
                                               {body.begin(), body.end()}, {.Headers = headers},
                                               [&](auto answer) { received = answer.GetText(); });
  WaitUntil("the list", [&] { return received.starts_with(R"([{"resource_id":")" + big); });

  Do("link vardimontsudoku://dump");
  WaitUntil("the upload", [&] { return base::FileExists(DatabaseAtSupport(state.path)); });
  server.reset();
  EXPECT_FALSE(Ping());
}

}  // namespace
}  // namespace drive
