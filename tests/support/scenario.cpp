#include "tests/support/scenario.h"

#include "base/text.h"
#include "engine/content/assets.h"
#include "tests/support/game_test.h"
#include "tests/support/players.h"
#include "tests/support/script.h"
#include "tools/drive/game_process.h"
#include "tools/drive/hand.h"
#include "tools/drive/screen.h"
#include "tools/drive/windows.h"

namespace test {

struct Scenario::Parts {
  core::TemporaryFolder root;
  std::uint64_t starts = 0;
  LogWatch log;
  drive::GameProcess process{root.path / "disk" / "player", FirstMorning()};
};

namespace {
app::StartOptions ReadSetup(const ScenarioSetup& setup, app::StartOptions options) {
  if (const Player* player = setup.player) {
    options.engine.device = player->screen.profile;
    options.engine.isLandscape = player->isLandscape;
    options.engine.language = player->language;
    options.theme = static_cast<int>(player->theme);
  }
  options.features = setup.features;
  const std::vector<std::string> texts = base::Split(setup.options, ' ');
  std::vector<const char*> words;
  for (const std::string& text : texts)
    if (!text.empty()) words.push_back(text.c_str());
  if (std::string reason; !app::ReadStartOptions(words, options, reason)) throw std::runtime_error(reason);
  return options;
}

core::Json ScriptOf(const ScenarioSetup& setup, engine::Assets& assets) {
  const auto shipped =
      setup.config.empty() ? std::string() : assets.ReadText("config/native/" + setup.config);
  if (!shipped) throw std::runtime_error("unknown configuration " + setup.config);
  return MergeConfig(ParseConfig(*shipped), ParseConfig(setup.overlay));
}
}  // namespace

Scenario::Scenario() {
  KeepDriversLoaded();
  _parts = std::make_unique<Parts>();
  std::filesystem::create_directories(Folder());
}

Scenario::~Scenario() = default;

// --- starting and ending the game

void Scenario::Launch() {
  const auto prepare = [this](engine::Engine& engine, app::StartOptions& options) {
    _parts->log.Attach(engine.GetRuntime());
    if (setup.player) setup.player->screen.ApplyTo(engine.GetDevice());
    if (options.config.empty()) {
      options.config = _parts->root.path / "script.json";
      base::WriteFileSafely(options.config, ScriptOf(setup, engine.GetAssets()).ToText());
    }
    if (setup.prepare) setup.prepare(engine);
  };
  _parts->process.Start(ReadSetup(setup, {.engine = {.seed = ++_parts->starts, .language = "en"}}), prepare);
}

void Scenario::Start(ScenarioSetup given, Here here) {
  setup = std::move(given);
  Start(here);
}

void Scenario::Kill() {
  _parts->process.Kill();
}

void Scenario::KeepFiles() {
  _parts->process.BackUpFiles();
}

void Scenario::Quit() {
  _parts->process.Quit();
}

void Scenario::KillAndStart(double secondsLater, Here here) {
  Kill();
  Later(secondsLater);
  Start(here);
}

void Scenario::Later(double seconds) {
  _parts->process.SkipTime(seconds);
}

base::DateTime Scenario::Now() const {
  return _parts->process.Now();
}

void Scenario::SetNow(base::DateTime utc) {
  _parts->process.SetNow(utc);
}

engine::Engine& Scenario::Engine() const {
  return _parts->process.Engine();
}

base::Path Scenario::Folder() const {
  return _parts->process.Folder();
}

void Scenario::ExpectError(std::string part) {
  _parts->log.Expect(std::move(part));
}

// --- commands

core::Json Scenario::Do(const std::string& command, Here here) {
  core::Json answer = core::Json::Parse(_parts->process.Run(command)).value();
  if (const auto refusal = answer.Get("error").AsText(); answer.Find("error"))
    Fail(command + ": " + refusal.value_or(""), here);
  return answer;
}

std::string Scenario::Refusal(const std::string& command) {
  const core::Json answer = core::Json::Parse(_parts->process.Run(command)).value();
  return answer.Find("error") ? answer.Get("error").AsText().value() : "";
}

void Scenario::Wait(double seconds) {
  drive::PassTime(Engine(), seconds);
}

void Scenario::Back(double secondsAfterwards) {
  Do("key escape");
  Wait(secondsAfterwards);
}

void Scenario::Fail(const std::string& what, Here here) const {
  std::string message = base::Format("{0}:{1}: {2}", here.file_name(), static_cast<int>(here.line()), what);
  message += "\n  windows: " + testing::PrintToString(Stack());
  message += "\n  texts:";
  for (const std::string& text : Texts()) message.append(" '").append(text).append("'");
  throw std::runtime_error(message);
}

// --- reading the screen

std::vector<std::string> Scenario::Stack() const {
  return drive::ListOpenWindows(Engine());
}

std::string Scenario::Screen() const {
  const std::vector<std::string> stack = Stack();
  return stack.empty() ? "" : stack.back();
}

bool Scenario::Sees(const std::string& name) const {
  return drive::Screen(Engine()).Find(name);
}

std::vector<std::string> Scenario::Texts(const std::string& below) const {
  const drive::Screen screen(Engine());
  if (below.empty()) return screen.Texts();
  std::vector<std::string> texts;
  if (const engine::Node* node = screen.Find(below))
    for (const drive::NodeDescription& seen : screen.DescribeNodes(node))
      if (!seen.text.empty()) texts.push_back(seen.text);
  return texts;
}

std::string Scenario::Read(const std::string& name) const {
  const std::vector<std::string> texts = Texts(name);
  return texts.empty() ? "" : texts.front();
}

base::Rect Scenario::PlaceOf(const std::string& name, Here here) const {
  const drive::Screen screen(Engine());
  const engine::Node* node = screen.Find(name);
  if (!node) Fail(screen.FindTapPosition(name).error, here);
  return screen.AreaOf(*node);
}

std::vector<Event> Scenario::TakeEvents() {
  const core::Json answer = Do("events");
  std::vector<Event> events;
  for (const core::Json& event : answer.Get("events").Items())
    events.push_back({event.Get("name").AsText().value(), event.Get("parameters")});
  return events;
}

std::vector<core::Json> Scenario::TakeEvents(const std::string& name) {
  std::vector<core::Json> parameters;
  for (Event& event : TakeEvents())
    if (event.name == name) parameters.push_back(std::move(event.parameters));
  return parameters;
}

std::vector<std::string> Scenario::Reported(const std::string& name, const std::string& parameter) {
  std::vector<std::string> values;
  for (const core::Json& each : TakeEvents(name)) values.push_back(each.Get(parameter).AsText().value_or(""));
  return values;
}

void Scenario::SaveScreenshot(const std::string& name) {
  if (const char* folder = std::getenv("SUDOKU_PICTURES"))
    Do("shot " + (base::Path(folder) / (name + ".png")).string());
}

}  // namespace test
