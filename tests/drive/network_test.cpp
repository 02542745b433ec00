// Scenario tests of the game with its simulated servers, which run inside the game or as a separate program.
// In some tests, the servers fail.
#include <signal.h>

#include <cstdio>

#include "base/time_utils.h"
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
#include "tests/support/game_test.h"
#include "tests/support/made_pack.h"
#include "tests/support/players.h"
#include "tests/support/scenario.h"
#include "ui/loading/progress_windows.h"
#include "ui/texts/fonts_controller.h"
#include "ui/windows/additional_windows_manager.h"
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

  static constexpr int RequestTimeout = 5;

  content::WebRequestResponse RequestServerTime() {
    std::optional<content::WebRequestResponse> received;
    Service<content::IWebRequestProvider>().Get(
        *content::ServerSettings::GetLink("Tournaments") + "/timestamp", {.TimeOut = RequestTimeout},
        [&](auto response) { received = response; });
    WaitUntil("the time", [&] { return received.has_value(); });
    return *received;
  }
  bool IsInternetReachable() {
    content::PingController ping(Engine(), Service<content::IApplication>(), false);
    ping.Initialize(content::PingSettings::Default());
    std::optional<bool> result;
    ping.Ping([&](bool hasInternet) { result = hasInternet; });
    WaitUntil("the ping", [&] { return result.has_value(); });
    return *result;
  }
  static ui::DataTransferWindowController& OpenTransferWindow() {
    constexpr bool IsAnimated = true;
    return *Service<ui::AdditionalWindowsManagerProvider>()
                .WindowsManager->Open<ui::DataTransferWindowController>(IsAnimated);
  }
  std::string TakeRequests() { return Do("requests").Get("requests").ToText(); }
  // Returns where the simulated support server stores the uploaded database. `serverFolder` contains the
  // state of all simulated servers.
  base::Path UploadedDatabase(const base::Path& serverFolder) const {
    return serverFolder / "support" / Service<content::IApplication>().Euid() / "db.sqlite";
  }
};

TEST_F(NetworkScenario, ServerTimeStaysRightWhenTheDeviceClockIsChanged) {
  constexpr int DaysBack = 10, SecondsPerDay = 86400;
  Start();
  StayAwayFor(test::Day);
  const base::DateTime rightTime = test::DefaultStartTime().AddDays(1);
  Do("clock " + std::to_string(-DaysBack * SecondsPerDay));
  KillAndStart(0);
  EXPECT_EQ(Now().Day(), rightTime.AddDays(-DaysBack).Day());
  const auto response = RequestServerTime();
  constexpr double MaxSecondsForStarting = 20;
  EXPECT_NEAR(std::stod(response.GetText()), static_cast<double>(base::ToUnixTimestamp(rightTime)),
              MaxSecondsForStarting);
  EXPECT_EQ(response.GetHeader("X-Vard-Time"), response.GetText());
}

TEST_F(NetworkScenario, RequestsAreRecorded) {
  Start();
  EXPECT_EQ(TakeRequests(),
            R"([{"method":"GET","status":200,"url":"https://servers.sudoku.example/content/api/v2/coord"}])");
}

TEST_F(NetworkScenario, ServersCanFailInDifferentWays) {
  struct Case {
    std::string command;
    const char* error;
    bool isTimeReceived;
    double seconds;
  };
  const Case cases[] = {{"fail tournaments 503", "HTTP/1.1 503", false, 0},
                        {"fail all hang", "Request timeout", false, RequestTimeout},
                        {"fail tournaments cut", "Transferred a partial file", false, 0},
                        {"fail all garbage", "", false, 0},
                        {"fail tournaments slow", "", true, 4},
                        {"fail all none", "", true, 0},
                        {"fail cdn 500", "", true, 0}};
  Start();
  for (const auto& [command, error, isTimeReceived, seconds] : cases) {
    SCOPED_TRACE(command);
    Do(command);
    const double start = Engine().Time();
    const auto response = RequestServerTime();
    EXPECT_EQ(response.Error, error);
    const bool containsTime = response.Success && response.GetText().starts_with("1773");
    EXPECT_EQ(containsTime, isTimeReceived);
    EXPECT_NEAR(Engine().Time() - start, seconds, 0.3);
  }
}

TEST_F(NetworkScenario, InvalidNetworkCommandsAreRefused) {
  Start();
  for (const char* command : {"fail nobody 500", "fail all 200", "fail all", "network maybe", "clock 1e300"})
    EXPECT_NE(TryCommand(command), "") << command;
}

TEST_F(NetworkScenario, NoRequestsAreSentOffline) {
  setup.options = "--offline";
  Start();
  EXPECT_FALSE(IsInternetReachable());
  EXPECT_EQ(RequestServerTime().Error, "No connection");
  EXPECT_EQ(TakeRequests(), "[]");
}

TEST_F(NetworkScenario, InternetIsReachableEvenIfTheGameServersDoNotRespond) {
  Start();
  Do("fail all hang");
  EXPECT_TRUE(IsInternetReachable());
}

TEST_F(NetworkScenario, MenuOpensJustAsFastIfAllServersHang) {
  setup.features.reset();  // starts all features
  const auto countFramesUntilMenu = [this](const std::string& failure) {
    Launch();
    Do("fail all " + failure);
    WaitUntil("the menu", [this] { return std::ranges::count(Stack(), "start") > 0; });
    const std::uint32_t frames = Engine().FrameNumber();
    Kill();
    std::filesystem::remove_all(Folder());
    return frames;
  };
  const std::uint32_t framesWithHangingServers = countFramesUntilMenu("hang");
  EXPECT_EQ(framesWithHangingServers, countFramesUntilMenu("none"));
}

TEST_F(NetworkScenario, SupportLinkUploadsAllFilesAndShowsTheProgress) {
  const std::string oldDatabase(512, 'x');
  Start();
  base::WriteFileSafely(Folder() / "files/sudoku.db", oldDatabase);
  Do("fail support slow");
  Do("link vardimontsudoku://dump");
  Wait(1);
  Back();  // must not close the window
  EXPECT_THAT(Stack(), testing::ElementsAre("start", "upload_file_popup"));
  EXPECT_EQ(Read("percent"), "100%");
  SaveScreenshot("upload");
  WaitForScreen("start");
  const base::Path database = UploadedDatabase(Folder() / "servers");
  EXPECT_THAT(*base::ReadText(database), testing::StartsWith("SQLite format 3"));
  EXPECT_EQ(base::ReadText(database.parent_path() / "sudoku.db"), oldDatabase);
}

TEST_F(NetworkScenario, UploadWindowClosesAfterAFailure) {
  constexpr bool ShowsWindow = true;
  Start();
  const base::Path file = Folder() / "files/sudoku.db";
  base::WriteFileSafely(file, std::string(512, 'x'));
  Do("fail support 500");
  std::int64_t status = 0;
  Service<game::NetworkManager>().UploadFile(file, Service<content::ServerAddresses>().SupportUpload + "/",
                                             ShowsWindow, {},
                                             [&](const std::string&, std::int64_t code) { status = code; });
  EXPECT_EQ(Read("percent"), "0%");
  Wait(1);
  EXPECT_EQ(status, 500);
  EXPECT_THAT(Stack(), testing::ElementsAre("start"));
  EXPECT_TRUE(CanTap("start"));
}

TEST_F(NetworkScenario, BarOfTheTransferWindowMovesSmoothlyToItsValue) {
  constexpr double OneFrame = 1.0 / 60;
  constexpr float CatchUpFractionPerFrame = 0.8f, TooLargeValue = 7;
  for (const test::Player& player : test::Players) {
    SCOPED_TRACE(player.name);
    setup.player = &player;
    Start();
    ui::DataTransferWindowController& window = OpenTransferWindow();
    const auto getShownValue = [this] { return PlaceOf("bar/fill").width / PlaceOf("bar").width; };
    window.UpdateValue(0.5f);
    Wait(OneFrame);
    EXPECT_NEAR(getShownValue(), 0.5f * CatchUpFractionPerFrame, 0.01);
    Wait(0.6);
    SaveScreenshot("transfer_" + player.name);
    window.UpdateValue(TooLargeValue);
    Wait(0.2);
    EXPECT_NEAR(getShownValue(), 1, 0.005);
    Kill();
  }
}

TEST_F(NetworkScenario, BackKeyDoesNotCloseTheTransferWindow) {
  Start();
  OpenTransferWindow();
  Wait(0.6);
  Back();
  EXPECT_EQ(Screen(), "data_transfer_popup");
}

TEST_F(NetworkScenario, DamagedFontPackageIsDownloadedAgain) {
  Start();
  base::Bytes servedPackage(100, 'x');
  const auto serve = [&](const engine::SentRequest& request) {
    const std::string list = R"([{"resource_id":"font","etag":"1","url":"font"}])";
    const bool isPackageRequested = request.address.ends_with("/font");
    return engine::ServerResponse{.body = isPackageRequested ? servedPackage
                                                             : base::Bytes(list.begin(), list.end())};
  };
  Engine().GetWeb().SetTransport(std::make_unique<engine::InProcessTransport>(Engine(), serve));
  auto& packages = Service<ui::IFontPackages>();
  int downloadedPackages = 0;
  const auto download = [&] {
    packages.Download("font", [&] { ++downloadedPackages; });
    Wait(1);
  };
  download();
  EXPECT_EQ(packages.GetResourcePath("font"), std::nullopt);
  servedPackage = test::CreatePack({{"a.txt", "a"}});
  download();
  EXPECT_EQ(downloadedPackages, 1);
  EXPECT_EQ(base::ReadFile(packages.GetResourcePath("font").value()), servedPackage);
}

TEST_F(NetworkScenario, ShippedConfigurationsCanBeSelectedByName) {
  struct Case {
    std::string name, key;
    int value;
    bool hasProfile;
  };
  for (const auto& [name, key, value, hasProfile] :
       {Case{"holiday", "best_scores_type", 1, true}, Case{"ads", "userprogress_type", 1, true},
        Case{"returning", "best_scores_type", 2, false}}) {
    setup.options = "--config " + name;
    Start();
    EXPECT_EQ(Service<core::IConfigController>().GetConfigValue(key, 0), value) << name;
    EXPECT_EQ(Service<platform::FeatureConfig>().RuntimeEnabled(platform::Feature::Me), hasProfile) << name;
    Kill();
    std::filesystem::remove_all(Folder());
  }
}

TEST_F(NetworkScenario, ConfigurationWithAnUnknownFeatureIsRefused) {
  setup.overlay = R"({"features": {"Mee": false}})";
  ExpectError("unknown feature \"Mee\"");
  EXPECT_THROW(Launch(), std::runtime_error);
}

// Runs the simulated servers as a separate program, `sudoku-server`. It stores its state in `folder`.
class RunningServer {
 public:
  explicit RunningServer(const base::Path& folder) {
    const std::string command = "echo $$ && exec " + Quote(base::ProgramFolder() / "sudoku-server") +
                                " --config ads --now 2030-01-01T00:00:00Z --data " + Quote(folder);
    _output = popen(command.c_str(), "r");
    char printedAddress[100] = "";
    EXPECT_EQ(std::fscanf(_output, "%d %99s", &_process, printedAddress), 2);
    address = printedAddress;
  }
  ~RunningServer() {
    if (_process > 0) kill(_process, SIGKILL);
    pclose(_output);
  }
  std::string address;

 private:
  static std::string Quote(const base::Path& path) {
    return "'" + base::Replace(path.string(), "'", R"('\'')") + "'";
  }

  std::FILE* _output;
  int _process = 0;
};

class ServerProgramScenario : public NetworkScenario {
 protected:
  void SetUp() override {
    _server.emplace(_serverFolder.path);
    setup.options = "--server " + _server->address + "/";
    Start();
  }
  std::string DownloadResource(const std::string& name) {
    std::string received;
    Service<content::ResourcesProvider>().GetResourceAsBytesArray(
        name, {[&](const base::Bytes& bytes) { received = base::AsText(bytes); }});
    WaitUntil("the download", [&] { return !received.empty(); });
    return received;
  }

  static constexpr const char* LargeResource = "events/holiday/resources.pack";  // arrives in many parts
  const core::TemporaryFolder _serverFolder;
  std::optional<RunningServer> _server;
};

TEST_F(ServerProgramScenario, AnswersTheGameUntilItIsStopped) {
  constexpr double StartOf2030 = 1893456000;
  EXPECT_NEAR(std::stod(RequestServerTime().GetText()), StartOf2030, 120);
  EXPECT_TRUE(IsInternetReachable());
  EXPECT_NE(TryCommand("fail all hang"), "") << "only the servers inside the game can be told to fail";
  Do("link vardimontsudoku://dump");
  WaitUntil("the upload", [&] { return base::FileExists(UploadedDatabase(_serverFolder.path)); });
  _server.reset();
  EXPECT_FALSE(IsInternetReachable());
}

TEST_F(ServerProgramScenario, SendsLargeFiles) {
  const bool isComplete =
      DownloadResource(LargeResource) == base::ReadText(base::ProgramFolder() / "served" / LargeResource);
  EXPECT_TRUE(isComplete);
}

TEST_F(ServerProgramScenario, AcceptsCompressedRequests) {
  DownloadResource(LargeResource);
  engine::Headers headersOfDownload;
  for (const engine::SentRequest& sent : Engine().GetWeb().TakeSentRequests())
    if (sent.method == engine::Method::Post) headersOfDownload = sent.headers;
  const std::string resource = LargeResource;
  const std::string listRequest = R"({")" + resource + R"(":""})";
  std::string receivedList;
  Service<content::IWebRequestProvider>().Post(_server->address + "/content/api/v2/content",
                                               {listRequest.begin(), listRequest.end()},
                                               {.Headers = headersOfDownload, .UseGzipCompression = true},
                                               [&](auto response) { receivedList = response.GetText(); });
  WaitUntil("the list", [&] { return receivedList.starts_with(R"([{"resource_id":")" + resource); });
}

}  // namespace
}  // namespace drive
