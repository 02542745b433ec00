/*
 * Runs the game inside the test process and lets a test end and restart it. `Launch` builds an
 * engine and a driver from `setup`, and `End` destroys both. The data folder, the clock time and
 * the servers' clock offset stay in `Parts` between the runs, so the next start continues from
 * them. Commands go through the driver as text and come back as JSON, while the reading methods
 * inspect the engine's windows and nodes directly. Whatever needs a running game gets it from
 * `Engine()`, which throws if there is none.
 */
#include "tests/support/story.h"

#include "app/start_game.h"
#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/draw/renderer.h"
#include "servers/frame/built_in_servers.h"
#include "tests/support/game_test.h"
#include "tests/support/players.h"
#include "tests/support/script.h"
#include "tools/drive/driver.h"
#include "tools/drive/hand.h"
#include "tools/drive/screen.h"
#include "tools/drive/windows.h"

namespace test {

// Members are destroyed in reverse order: the driver goes before the engine it was built on, and
// the log and the temporary folder outlast both. Keep this order when adding members.
struct Story::Parts {
  core::TemporaryFolder root;
  base::Path disk = root.path / "disk";  // all that outlives the process
  base::DateTime now = FirstMorning();
  base::TimeSpan deviceAhead;  // a clock that was set wrong stays so
  std::uint64_t starts = 0;
  LogWatch log;
  std::optional<engine::Engine> engine;
  std::optional<drive::Driver> driver;
};

namespace {
// The sample player's values are filled in first and the option text is read afterwards, on top of
// them. The text is split at every space, so a value can't contain one.
app::StartOptions ReadSetup(const StorySetup& setup, app::StartOptions options) {
  if (const Player* player = setup.player) {
    options.engine.device = player->screen.profile;
    options.engine.isLandscape = player->isLandscape;
    options.engine.language = player->language;
    options.theme = static_cast<int>(player->theme);
  }
  options.features = setup.features;
  const std::vector<std::string> texts = base::Split(setup.options, ' ');
  // These pointers refer to the strings in `texts`, which must stay unchanged until the options
  // are read.
  std::vector<const char*> words;
  for (const std::string& text : texts)
    if (!text.empty()) words.push_back(text.c_str());
  if (std::string fault; !app::ReadStartOptions(words, options, fault)) throw std::runtime_error(fault);
  return options;
}

core::Json ScriptOf(const StorySetup& setup, engine::Assets& assets) {
  // Without a name this holds an empty text, not nullopt, so the check below only rejects names
  // that can't be read.
  const auto shipped =
      setup.config.empty() ? std::string() : assets.ReadText("config/native/" + setup.config);
  if (!shipped) throw std::runtime_error("no configuration is named " + setup.config);
  return LayOver(ParseScript(*shipped), ParseScript(setup.overlay));
}

// File by file, for another thread may rename one meanwhile.
void CopyFolder(const base::Path& from, const base::Path& to) {
  // A file that vanishes between listing and copying is skipped instead of ending the test.
  // Existing files in `to` aren't overwritten, so the target should be a fresh folder.
  std::error_code ignored;
  std::filesystem::create_directories(to);
  for (const auto& entry : std::filesystem::directory_iterator(from, ignored))
    if (entry.is_directory(ignored))
      CopyFolder(entry.path(), to / entry.path().filename());
    else
      std::filesystem::copy_file(entry.path(), to / entry.path().filename(), ignored);
}
}  // namespace

Story::Story() {
  KeepDriversLoaded();
  _parts = std::make_unique<Parts>();
  // `Folder()` reads `_parts`, so this has to come after the parts are created.
  std::filesystem::create_directories(Folder());
}

Story::~Story() = default;

// --- the process

void Story::Launch() {
  if (_parts->engine) throw std::logic_error("the game runs already: Kill or Quit it first");
  // The seed is the number of the start: 1 for the first run, 2 for the second. Runs of one test
  // differ from each other, but repeating the test gives the same seeds.
  app::StartOptions options = ReadSetup(
      setup,
      {.engine = {.dataFolder = Folder(), .now = _parts->now, .seed = ++_parts->starts, .language = "en"}});
  engine::Engine& engine = _parts->engine.emplace(options.engine);
  _parts->driver.emplace(engine);
  // Attached before the game starts, so that messages logged during the start are watched too.
  _parts->log.Attach(engine.GetRuntime());
  engine.GetRenderer().DrawOnlyWhenRead(true);
  if (setup.player) setup.player->screen.ApplyTo(engine.GetDevice());
  // If the options already name a configuration file, it is used as it is, and `setup.config` and
  // `setup.overlay` have no effect.
  if (options.config.empty()) {
    options.config = _parts->root.path / "script.json";
    base::WriteFileSafely(options.config, ScriptOf(setup, engine.GetAssets()).ToText());
  }
  if (setup.prepare) setup.prepare(engine);
  if (!app::StartGame(engine, options)) throw std::runtime_error("the game did not start");
  // The servers are looked up only after the start and may be absent. A new instance gets the
  // offset that `End` saved from the previous one.
  if (auto* servers = core::ProjectContext::GetInstance<servers::BuiltInServers>())
    servers->deviceAhead = _parts->deviceAhead;
}

void Story::Start(StorySetup given, Here here) {
  // The setup is kept, so later calls such as `KillAndStart` start with it again.
  setup = std::move(given);
  Start(here);
}

// What the game writes while it is taken down is undone: the files are put back as they were before.
void Story::Kill() {
  const base::Path kept = _parts->root.path / "kept";
  // The copy must be made before `End`, because destroying the engine may still write files.
  CopyFolder(_parts->disk, kept);
  End();
  std::filesystem::remove_all(_parts->disk);
  // The old folder is removed first to free its name. Both folders lie under the same root, so a
  // rename is enough, and no copy is left behind for the next kill.
  std::filesystem::rename(kept, _parts->disk);
}

void Story::Quit() {
  Engine().Quit();
  End();
}

// The clock and the servers belong to the running game, so their values are saved before anything
// is destroyed. Without servers, the previous offset stays.
void Story::End() {
  _parts->now = Engine().GetRuntime().clock->UtcNow();
  if (const auto* servers = core::ProjectContext::GetInstance<servers::BuiltInServers>())
    _parts->deviceAhead = servers->deviceAhead;
  _parts->driver.reset();
  _parts->engine.reset();
}

void Story::KillAndStart(double secondsLater, Here here) {
  Kill();
  Later(secondsLater);
  Start(here);
}

// A running game experiences the time as an absence. Otherwise only the stored time moves, and the
// next launch starts its clock there.
void Story::Later(double seconds) {
  if (_parts->engine)
    drive::GoAway(Engine(), seconds);
  else
    _parts->now = _parts->now.AddSeconds(seconds);
}

base::DateTime Story::Now() const {
  return _parts->engine ? Engine().GetRuntime().clock->UtcNow() : _parts->now;
}

void Story::SetNow(base::DateTime utc) {
  if (_parts->engine) throw std::logic_error("SetNow is for the time between two starts");
  _parts->now = utc;
}

engine::Engine& Story::Engine() const {
  if (!_parts->engine) throw std::logic_error("the game does not run");
  return *_parts->engine;
}

base::Path Story::Folder() const {
  return _parts->disk / "player";
}

void Story::ExpectError(std::string part) {
  _parts->log.Expect(std::move(part));
}

// --- commands

core::Json Story::Do(const std::string& command, Here here) {
  // Called only for its check: without a running game it throws, whereas using the empty `driver`
  // below would be undefined.
  Engine();
  core::Json answer = core::Json::Parse(_parts->driver->Run(command)).value();
  // The presence of "error" decides, not its text, so an error without a text also fails the step.
  if (const auto refusal = answer.Get("error").AsText(); answer.Find("error"))
    Fail(command + ": " + refusal.value_or(""), here);
  return answer;
}

// Runs a command like `Do`, but hands the reason to the caller, who can then try something else.
std::string Story::Refusal(const std::string& command) {
  Engine();
  const core::Json answer = core::Json::Parse(_parts->driver->Run(command)).value();
  return answer.Find("error") ? answer.Get("error").AsText().value() : "";
}

void Story::Wait(double seconds) {
  drive::PassTime(Engine(), seconds);
}

void Story::Back(double thenSeconds) {
  Do("key escape");
  Wait(thenSeconds);
}

// Collects the windows and texts at the moment of failure, which needs a running game. The
// exception leaves the test body, so no later step runs.
void Story::Fail(const std::string& what, Here here) const {
  std::string message = base::Format("{0}:{1}: {2}", here.file_name(), static_cast<int>(here.line()), what);
  message += "\n  windows: " + testing::PrintToString(Stack());
  message += "\n  texts:";
  for (const std::string& text : Texts()) message.append(" '").append(text).append("'");
  throw std::runtime_error(message);
}

// --- looking

std::vector<std::string> Story::Stack() const {
  return drive::WindowStack(Engine());
}

std::string Story::Screen() const {
  const std::vector<std::string> stack = Stack();
  // The last entry of the stack is the topmost window.
  return stack.empty() ? "" : stack.back();
}

bool Story::Sees(const std::string& name) const {
  return drive::Screen(Engine()).Find(name);
}

std::vector<std::string> Story::Texts(const std::string& below) const {
  const drive::Screen screen(Engine());
  if (below.empty()) return screen.Texts();
  std::vector<std::string> texts;
  // An unknown node gives an empty list, not a failure, so `Read` returns an empty string for it.
  if (const engine::Node* node = screen.Find(below))
    for (const drive::SeenNode& seen : screen.Nodes(node))
      if (!seen.text.empty()) texts.push_back(seen.text);
  return texts;
}

std::string Story::Read(const std::string& name) const {
  const std::vector<std::string> texts = Texts(name);
  return texts.empty() ? "" : texts.front();
}

base::Rect Story::PlaceOf(const std::string& name, Here here) const {
  const drive::Screen screen(Engine());
  const engine::Node* node = screen.Find(name);
  // `Fail` doesn't return, so `node` isn't null below. The message is the reason that `AimAt`
  // gives for not finding a target.
  if (!node) Fail(screen.AimAt(name).refusal, here);
  return screen.PlaceOf(*node);
}

std::vector<Event> Story::TakeEvents() {
  const core::Json answer = Do("events");
  std::vector<Event> events;
  for (const core::Json& event : answer.Get("events").Items())
    events.push_back({event.Get("name").AsText().value(), event.Get("parameters")});
  return events;
}

std::vector<core::Json> Story::TakeEvents(const std::string& name) {
  std::vector<core::Json> parameters;
  // The list is a temporary that nobody else uses, so the parameters can be moved out of it.
  for (Event& event : TakeEvents())
    if (event.name == name) parameters.push_back(std::move(event.parameters));
  return parameters;
}

void Story::Shoot(const std::string& name) {
  // With the folder "shots" and the name "menu", the file is menu.png in "shots".
  if (const char* folder = std::getenv("SUDOKU_PICTURES"))
    Do("shot " + (base::Path(folder) / (name + ".png")).string());
}

}  // namespace test
