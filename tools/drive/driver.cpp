#include "tools/drive/driver.h"

#include <charconv>
#include <nlohmann/json.hpp>

#include "app/open_level.h"
#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "platform/native/native_stand_in.h"
#include "servers/frame/built_in_servers.h"
#include "tools/drive/cut_texts.h"
#include "tools/drive/hand.h"
#include "tools/drive/migrate.h"
#include "tools/drive/reveal.h"
#include "tools/drive/screen.h"
#include "tools/drive/win.h"
#include "tools/drive/windows.h"
#include "ui/windows/named_windows.h"
#include "ui/windows/windows_manager.h"

namespace drive {

using nlohmann::json;

namespace {
using base::Vec2;
using Game = Driver::Game;

constexpr const char* NotStarted = "the game is still starting";
constexpr const char* TimeRunsForwards = "the number of seconds can't be negative";

// Its numbers stand at the end of a command; what is before them is a name, which may hold blanks.
struct Words {
  std::string_view name;
  std::vector<double> numbers;
};

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
  T number{};
  const char* end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data(), end, number);
  const bool isNumber = error == std::errc() && stop == end && std::isfinite(static_cast<double>(number));
  return isNumber ? std::optional(number) : std::nullopt;
}

// Each of the following answers why it refuses, or nothing.

// --- time

std::string PassFrame(Game& game) {
  PassTime(game.engine, FrameSeconds);
  return {};
}

std::string Wait(Game& game, const Words& words, json&) {
  if (words.numbers[0] < 0) return TimeRunsForwards;
  PassTime(game.engine, words.numbers[0]);
  return {};
}

std::string Away(Game& game, const Words& words, json&) {
  if (words.numbers[0] < 0) return TimeRunsForwards;
  GoAway(game.engine, words.numbers[0]);
  return {};
}

// --- fingers and keys

std::string Tap(Game& game, const Words& words, json&) {
  return TapOn(game.engine, words.name);
}

std::string Hold(Game& game, const Words& words, json&) {
  return words.numbers[0] < 0 ? TimeRunsForwards : TapOn(game.engine, words.name, words.numbers[0]);
}

std::string Drag(Game& game, const Words& words, json&) {
  const Screen screen(game.engine);
  const Aim aim = screen.AimAt(words.name);
  if (!aim.refusal.empty()) return aim.refusal;
  const Vec2 move{static_cast<float>(words.numbers[0]), -static_cast<float>(words.numbers[1])};
  Play(game.engine,
       {aim.pixels, aim.pixels + move * screen.PixelsPerUnit(), std::max(words.numbers[2], FrameSeconds)});
  return {};
}

std::string Drop(Game& game, const Words& words, json&) {
  const std::size_t blank = words.name.rfind(' ');
  if (blank == std::string_view::npos) return "usage: drop NAME TARGET";
  const std::string_view targetName = words.name.substr(blank + 1);
  const Screen screen(game.engine);
  const Aim aim = screen.AimAt(words.name.substr(0, blank));
  if (!aim.refusal.empty()) return aim.refusal;
  // Something may lie on the target already.
  const engine::Node* target = screen.Find(targetName);
  if (!target) target = screen.FindActive(targetName);
  if (!target) return screen.AimAt(targetName).refusal;
  const Vec2 goal = screen.ToPixels(screen.PlaceOf(*target).Center());
  // What is carried may hang beside the finger, and it is what must come over the target.
  const auto missing = [&, carried = base::Ref(*screen.Find(words.name.substr(0, blank)))] {
    const Vec2 now = carried ? screen.ToPixels(screen.PlaceOf(*carried).Center()) : aim.pixels;
    return (now - aim.pixels).Length() < 1 ? Vec2() : goal - now;
  };
  Play(game.engine, {aim.pixels, goal, 0.3, 0.2, missing});
  return {};
}

std::string SwipeTo(Game& game, const Words& words, json&) {
  return Reveal(game.engine, words.name);
}

Vec2 PointOf(const Game& game, const Words& words) {
  return Screen(game.engine)
      .ToPixels({static_cast<float>(words.numbers[0]), static_cast<float>(words.numbers[1])});
}

std::string Touch(Game& game, const Words& words, json&) {
  game.engine.GetInput().Press(Finger, PointOf(game, words));
  return PassFrame(game);
}

std::string Move(Game& game, const Words& words, json&) {
  game.engine.GetInput().Move(Finger, PointOf(game, words));
  return PassFrame(game);
}

std::string Release(Game& game, const Words&, json&) {
  game.engine.GetInput().Release(Finger);
  return PassFrame(game);
}

std::string PressKey(Game& game, const Words& words, json&) {
  if (words.name != "escape") return "the only key is 'escape'";
  game.engine.GetInput().PressKey(engine::Key::Back);
  return PassFrame(game);
}

// --- looking

std::string Texts(Game& game, const Words&, json& answer) {
  answer["texts"] = Screen(game.engine).Texts();
  return {};
}

std::string Cuts(Game& game, const Words&, json& answer) {
  answer["cuts"] = FindCutTexts(Screen(game.engine));
  return {};
}

std::string TopScreen(Game& game, const Words&, json& answer) {
  const std::vector<std::string> stack = WindowStack(game.engine);
  answer["screen"] = stack.empty() ? "" : stack.back();
  answer["stack"] = stack;
  return {};
}

json ToJson(const SeenNode& node) {
  json seen{{"name", node.name}, {"path", node.path},     {"x", node.place.x},
            {"y", node.place.y}, {"w", node.place.width}, {"h", node.place.height}};
  if (!node.text.empty()) seen["text"] = node.text;
  if (!node.colour.empty()) seen["colour"] = node.colour;
  if (node.isEnabled) seen["enabled"] = *node.isEnabled;
  return seen;
}

std::string Tree(Game& game, const Words& words, json& answer) {
  const Screen screen(game.engine);
  const engine::Node* top = words.name.empty() ? nullptr : screen.Find(words.name);
  if (!top && !words.name.empty()) return screen.AimAt(words.name).refusal;
  answer["nodes"] = json::array();
  for (const SeenNode& node : screen.Nodes(top)) answer["nodes"].push_back(ToJson(node));
  return {};
}

std::string Shot(Game& game, const Words& words, json&) {
  const bool isSaved = game.engine.GetRenderer().SaveScreen(base::Path(words.name));
  return isSaved ? "" : "cannot write " + std::string(words.name);
}

// --- the device

std::string Focus(Game& game, const Words& words, json&) {
  if (words.name != "on" && words.name != "off") return "expected 'on' or 'off'";
  game.engine.SetFocus(words.name == "on");
  return PassFrame(game);
}

std::string Rotate(Game& game, const Words&, json&) {
  game.engine.GetDevice().Turn();
  return PassFrame(game);
}

// A link brings the game to the front.
std::string Link(Game& game, const Words& words, json&) {
  auto* native = core::ProjectContext::GetInstance<platform::NativeStandIn>();
  if (!native) return NotStarted;
  native->Script().Link = words.name;
  GoAway(game.engine, 1);
  return PassFrame(game);
}

std::string Events(Game& game, const Words&, json& answer) {
  const base::Path file = game.engine.Settings().dataFolder / "native" / "reports.jsonl";
  const std::string reports = base::ReadText(file).value_or("");
  const std::size_t first = std::min(std::exchange(game.reportsRead, reports.size()), reports.size());
  answer["events"] = json::array();
  for (const std::string& line : base::Split(std::string_view(reports).substr(first), '\n'))
    if (const json report = json::parse(line, nullptr, false);
        report.is_object() && report["kind"] == "event")
      answer["events"].push_back({{"name", report["id"]}, {"parameters", report["parameters"]}});
  return {};
}

std::string Notifications(Game&, const Words&, json& answer) {
  const auto* native = core::ProjectContext::GetInstance<platform::NativeStandIn>();
  if (!native) return NotStarted;
  answer["notifications"] = json::array();
  for (const platform::NativeNotification& each : native->Notifications())
    answer["notifications"].push_back({{"id", each.id},
                                       {"channel", each.channel},
                                       {"title", each.title},
                                       {"text", each.text},
                                       {"time", each.time}});
  return {};
}

// --- the network

std::string Network(Game& game, const Words& words, json&) {
  using enum engine::Reachability;
  if (words.name != "on" && words.name != "off") return "expected 'on' or 'off'";
  game.engine.GetDevice().reachability = words.name == "on" ? LocalNetwork : None;
  return PassFrame(game);
}

std::string MoveClock(Game& game, const Words& words, json&) {
  constexpr double Farthest = 100 * 366 * 86400.0;
  if (std::abs(words.numbers[0]) > Farthest) return "the clock can't be moved by more than a century";
  const auto by = base::TimeSpan::FromSeconds(words.numbers[0]);
  auto& clock = static_cast<base::SteppedClock&>(*game.engine.GetRuntime().clock);
  clock.SetUtc(clock.UtcNow() + by);
  if (auto* servers = core::ProjectContext::GetInstance<servers::BuiltInServers>())
    servers->deviceAhead = servers->deviceAhead + by;
  return PassFrame(game);
}

std::string DelayAds(Game&, const Words& words, json&) {
  auto* native = core::ProjectContext::GetInstance<platform::NativeStandIn>();
  if (!native) return NotStarted;
  if (words.numbers[0] < 0) return TimeRunsForwards;
  for (const char* answer : {"EAInterstitialStateChanged", "EARewardedStateChanged"})
    native->Script().Delays[answer] = static_cast<float>(words.numbers[0]);
  return {};
}

std::string FailService(Game&, const Words& words, json&) {
  auto* servers = core::ProjectContext::GetInstance<servers::BuiltInServers>();
  if (!servers) return "only the simulated servers in the game can be made to fail";
  const std::vector<std::string> parts = base::Split(words.name, ' ');
  if (parts.size() == 2 && servers->Fail(parts[0], parts[1])) return {};
  return "usage: fail SERVICE|all STATUS|hang|cut|garbage|slow|none";
}

std::string Requests(Game& game, const Words&, json& answer) {
  answer["requests"] = json::array();
  for (const engine::SentRequest& each : game.engine.GetWeb().TakeSentRequests())
    answer["requests"].push_back(
        {{"method", MethodName(each.method)}, {"url", each.address}, {"status", each.status}});
  return {};
}

// --- the game

std::string Win(Game& game, const Words&, json&) {
  return WinLevel(game.engine);
}

std::string Enter(Game& game, const Words& words, json&) {
  if (words.name != "right" && words.name != "wrong") return "expected 'right' or 'wrong'";
  return EnterDigit(game.engine, words.name == "right");
}

std::string Open(Game& game, const Words& words, json& answer) {
  const auto* known = core::ProjectContext::GetInstance<ui::NamedWindows>();
  auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>();
  if (!known || !windows) return NotStarted;
  if (words.name.empty()) {
    answer["windows"] = json::array();
    for (const auto& [name, opener] : known->All()) answer["windows"].push_back(name);
    return {};
  }
  const auto found = known->All().find(words.name);
  if (found == known->All().end()) return "there is no window '" + std::string(words.name) + "'";
  if (!engine::Guard("Driver.Open", [&] { found->second(*windows); })) return "the window did not open";
  return PassFrame(game);
}

std::string Start(Game& game, const Words& words, json&) {
  app::LevelRequest level;
  std::string refusal = app::ReadLevelRequest(words.name, level);
  if (refusal.empty()) refusal = app::OpenLevel(level.mode, level.difficulty, level.id);
  if (refusal.empty()) PassFrame(game);
  return refusal;
}

std::string Migrate(Game& game, const Words& words, json&) {
  return ImportOldFiles(game.engine, words.name);
}

std::string Quit(Game& game, const Words&, json&) {
  game.engine.Quit();
  game.state = Driver::State::Ended;
  return {};
}

std::string Die(Game& game, const Words&, json&) {
  game.state = Driver::State::Killed;
  return {};
}

// --- reading

struct Command {
  std::string_view name;
  enum class Name { None, Optional, Needed } takesName;
  std::size_t numbers;
  const char* usage;
  std::string (*run)(Game& game, const Words& words, json& answer);
};

using enum Command::Name;
constexpr Command Commands[]{
    {"wait", None, 1, "SECONDS", Wait},
    {"away", None, 1, "SECONDS", Away},
    {"tap", Needed, 0, "NAME", Tap},
    {"hold", Needed, 1, "NAME SECONDS", Hold},
    {"drag", Needed, 3, "NAME RIGHT DOWN SECONDS", Drag},
    {"drop", Needed, 0, "NAME TARGET", Drop},
    {"reveal", Needed, 0, "NAME", SwipeTo},
    {"touch", None, 2, "X Y", Touch},
    {"move", None, 2, "X Y", Move},
    {"release", None, 0, "", Release},
    {"key", Needed, 0, "escape", PressKey},
    {"texts", None, 0, "", Texts},
    {"cuts", None, 0, "", Cuts},
    {"screen", None, 0, "", TopScreen},
    {"tree", Optional, 0, "[NAME]", Tree},
    {"shot", Needed, 0, "FILE.png", Shot},
    {"focus", Needed, 0, "on|off", Focus},
    {"rotate", None, 0, "", Rotate},
    {"link", Needed, 0, "URL", Link},
    {"events", None, 0, "", Events},
    {"notifications", None, 0, "", Notifications},
    {"network", Needed, 0, "on|off", Network},
    {"clock", None, 1, "SECONDS", MoveClock},
    {"fail", Needed, 0, "SERVICE HOW", FailService},
    {"ads", None, 1, "SECONDS", DelayAds},
    {"requests", None, 0, "", Requests},
    {"start", Needed, 0, "MODE DIFFICULTY [ID]", Start},
    {"win", None, 0, "", Win},
    {"enter", Needed, 0, "right|wrong", Enter},
    {"open", Optional, 0, "[NAME]", Open},
    {"migrate", Needed, 0, "android|ios DIR", Migrate},
    {"quit", None, 0, "", Quit},
    {"die", None, 0, "", Die},
};

std::string_view Trim(std::string_view text) {
  while (!text.empty() && (text.front() == ' ' || text.front() == '\t')) text.remove_prefix(1);
  while (!text.empty() && (text.back() == ' ' || text.back() == '\t' || text.back() == '\r'))
    text.remove_suffix(1);
  return text;
}

// None when they don't fit the command.
std::optional<Words> ReadWords(const Command& command, std::string_view rest) {
  Words words;
  for (std::size_t i = 0; i < command.numbers; ++i) {
    rest = Trim(rest);
    const std::size_t blank = rest.find_last_of(" \t");
    const auto number = ParseNumber<double>(blank == std::string_view::npos ? rest : rest.substr(blank + 1));
    if (!number) return std::nullopt;
    words.numbers.insert(words.numbers.begin(), *number);
    rest = rest.substr(0, blank == std::string_view::npos ? 0 : blank);
  }
  words.name = Trim(rest);
  const bool isNameMissing = words.name.empty() && command.takesName == Command::Name::Needed;
  const bool isTooMuch = !words.name.empty() && command.takesName == Command::Name::None;
  return isNameMissing || isTooMuch ? std::nullopt : std::optional(words);
}

std::string RunCommand(Game& game, std::string_view line, json& answer) {
  line = Trim(line);
  const std::string_view name = line.substr(0, line.find_first_of(" \t"));
  const auto command = std::ranges::find(Commands, name, &Command::name);
  if (command == std::end(Commands)) return "unknown command '" + std::string(name) + "'";
  const std::optional<Words> words = ReadWords(*command, line.substr(name.size()));
  if (!words) return "usage: " + std::string(name) + " " + command->usage;
  return command->run(game, *words, answer);
}
}  // namespace

std::string Driver::Run(std::string_view line) {
  json answer;
  const std::string refusal = RunCommand(_game, line, answer);
  answer["ok"] = refusal.empty();
  if (!refusal.empty()) answer["error"] = refusal;
  return answer.dump(-1, ' ', false, json::error_handler_t::replace);
}

}  // namespace drive
