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

struct Scenario::Environment {
  core::TemporaryFolder root;
  std::uint64_t startCount = 0;
  LogWatch log;
  drive::GameProcess process{root.path / "disk" / "player", DefaultStartTime()};
};

namespace {
app::StartOptions CreateStartOptions(const ScenarioSetup& setup, std::uint64_t seed) {
  app::StartOptions options{.engine = {.seed = seed, .language = "en"}};
  if (const Player* player = setup.player) {
    options.engine.device = player->screen.profile;
    options.engine.isLandscape = player->isLandscape;
    options.engine.language = player->language;
    options.theme = static_cast<int>(player->theme);
  }
  options.features = setup.features;
  const std::vector<std::string> words = base::Split(setup.options, ' ');
  std::vector<const char*> arguments;
  for (const std::string& word : words)
    if (!word.empty()) arguments.push_back(word.c_str());
  std::string error;
  if (!app::ReadStartOptions(arguments, options, error)) throw std::runtime_error(error);
  return options;
}

core::Json CreateConfig(const ScenarioSetup& setup, engine::Assets& assets) {
  const core::Json overlay = ParseConfig(setup.overlay);
  if (setup.config.empty()) return overlay;
  const auto shippedConfig = assets.ReadText("config/native/" + setup.config);
  if (!shippedConfig) throw std::runtime_error("unknown configuration " + setup.config);
  return MergeConfig(ParseConfig(*shippedConfig), overlay);
}
}  // namespace

Scenario::Scenario() {
  KeepGraphicsDriversLoaded();
  _environment = std::make_unique<Environment>();
  std::filesystem::create_directories(Folder());
}

Scenario::~Scenario() = default;

// --- starting and ending the game

void Scenario::Launch() {
  const auto prepare = [this](engine::Engine& engine, app::StartOptions& options) {
    _environment->log.Attach(engine.GetRuntime());
    if (setup.player) setup.player->screen.ApplyTo(engine.GetDevice());
    if (options.config.empty()) {
      options.config = _environment->root.path / "script.json";
      base::WriteFileSafely(options.config, CreateConfig(setup, engine.GetAssets()).ToText());
    }
    if (setup.prepare) setup.prepare(engine);
  };
  const std::uint64_t seed = ++_environment->startCount;
  _environment->process.Start(CreateStartOptions(setup, seed), prepare);
}

void Scenario::Start(ScenarioSetup newSetup, SourceLocation caller) {
  setup = std::move(newSetup);
  Start(caller);
}

void Scenario::Kill() {
  _environment->process.Kill();
}

void Scenario::RestoreCurrentFilesOnKill() {
  _environment->process.BackUpFiles();
}

void Scenario::Quit() {
  _environment->process.Quit();
}

void Scenario::KillAndStart(double secondsLater, SourceLocation caller) {
  Kill();
  StayAwayFor(secondsLater);
  Start(caller);
}

void Scenario::StayAwayFor(double seconds) {
  _environment->process.SkipTime(seconds);
}

base::DateTime Scenario::Now() const {
  return _environment->process.Now();
}

void Scenario::SetNow(base::DateTime utc) {
  _environment->process.SetNow(utc);
}

engine::Engine& Scenario::Engine() const {
  return _environment->process.Engine();
}

base::Path Scenario::Folder() const {
  return _environment->process.Folder();
}

void Scenario::ExpectError(std::string partOfMessage) {
  _environment->log.Expect(std::move(partOfMessage));
}

// --- commands

core::Json Scenario::Do(const std::string& command, SourceLocation caller) {
  core::Json response = core::Json::Parse(_environment->process.Run(command)).value();
  if (response.Find("error")) Fail(command + ": " + response.Get("error").AsText().value_or(""), caller);
  return response;
}

std::string Scenario::TryCommand(const std::string& command) {
  const core::Json response = core::Json::Parse(_environment->process.Run(command)).value();
  return response.Find("error") ? response.Get("error").AsText().value() : "";
}

void Scenario::Wait(double seconds) {
  drive::PassTime(Engine(), seconds);
}

void Scenario::Back(double secondsAfterwards) {
  Do("key escape");
  Wait(secondsAfterwards);
}

void Scenario::Fail(const std::string& reason, SourceLocation caller) const {
  std::string message =
      base::Format("{0}:{1}: {2}", caller.file_name(), static_cast<int>(caller.line()), reason);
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

std::vector<std::string> Scenario::Texts(const std::string& nodeName) const {
  const drive::Screen screen(Engine());
  if (nodeName.empty()) return screen.Texts();
  std::vector<std::string> texts;
  if (const engine::Node* node = screen.Find(nodeName))
    for (const drive::NodeDescription& visibleNode : screen.DescribeNodes(node))
      if (!visibleNode.text.empty()) texts.push_back(visibleNode.text);
  return texts;
}

std::string Scenario::Read(const std::string& name) const {
  const std::vector<std::string> texts = Texts(name);
  return texts.empty() ? "" : texts.front();
}

base::Rect Scenario::PlaceOf(const std::string& name, SourceLocation caller) const {
  const drive::Screen screen(Engine());
  const engine::Node* node = screen.Find(name);
  if (!node) Fail(screen.FindTapPosition(name).error, caller);
  return screen.AreaOf(*node);
}

std::vector<Event> Scenario::TakeEvents() {
  const core::Json response = Do("events");
  std::vector<Event> events;
  for (const core::Json& event : response.Get("events").Items())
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
  for (const core::Json& parameters : TakeEvents(name))
    values.push_back(parameters.Get(parameter).AsText().value_or(""));
  return values;
}

void Scenario::SaveScreenshot(const std::string& name) {
  if (const char* folder = std::getenv("SUDOKU_PICTURES"))
    Do("shot " + (base::Path(folder) / (name + ".png")).string());
}

}  // namespace test
