#include "tools/drive/driver.h"

#include <charconv>
#include <nlohmann/json.hpp>

#include "app/open_level.h"
#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "platform/native/simulated_device.h"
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
constexpr const char* NegativeTime = "the number of seconds can't be negative";

// The arguments of a command: a name, which may contain spaces, followed by numbers.
struct Arguments {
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

// Each command has its own function, such as Wait or Tap. These functions return an error message, or an
// empty string on success.

// --- time

std::string RunOneFrame(Game& game) {
  PassTime(game.engine, FrameSeconds);
  return {};
}

std::string Wait(Game& game, const Arguments& arguments, json&) {
  if (arguments.numbers[0] < 0) return NegativeTime;
  PassTime(game.engine, arguments.numbers[0]);
  return {};
}

std::string Away(Game& game, const Arguments& arguments, json&) {
  if (arguments.numbers[0] < 0) return NegativeTime;
  GoAway(game.engine, arguments.numbers[0]);
  return {};
}

// --- touches and keys

std::string Tap(Game& game, const Arguments& arguments, json&) {
  return TapOn(game.engine, arguments.name);
}

std::string Hold(Game& game, const Arguments& arguments, json&) {
  return arguments.numbers[0] < 0 ? NegativeTime : TapOn(game.engine, arguments.name, arguments.numbers[0]);
}

std::string Drag(Game& game, const Arguments& arguments, json&) {
  const Screen screen(game.engine);
  const Aim aim = screen.AimAt(arguments.name);
  if (!aim.refusal.empty()) return aim.refusal;
  const Vec2 move{static_cast<float>(arguments.numbers[0]), -static_cast<float>(arguments.numbers[1])};
  Play(game.engine, {aim.pixels, aim.pixels + move * screen.PixelsPerUnit(),
                     std::max(arguments.numbers[2], FrameSeconds)});
  return {};
}

std::string Drop(Game& game, const Arguments& arguments, json&) {
  const std::size_t space = arguments.name.rfind(' ');
  if (space == std::string_view::npos) return "usage: drop NAME TARGET";
  const std::string_view targetName = arguments.name.substr(space + 1);
  const Screen screen(game.engine);
  const Aim aim = screen.AimAt(arguments.name.substr(0, space));
  if (!aim.refusal.empty()) return aim.refusal;
  // Another node may cover the target. So if no visible node has this name, look for an invisible one.
  const engine::Node* target = screen.Find(targetName);
  if (!target) target = screen.FindActive(targetName);
  if (!target) return screen.AimAt(targetName).refusal;
  const Vec2 goal = screen.ToPixels(screen.PlaceOf(*target).Center());
  // Some nodes are drawn next to the finger while they are dragged. In that case, move the finger on until
  // the centre of the node is over the target.
  const auto correction = [&, carried = base::Ref(*screen.Find(arguments.name.substr(0, space)))] {
    const Vec2 now = carried ? screen.ToPixels(screen.PlaceOf(*carried).Center()) : aim.pixels;
    return (now - aim.pixels).Length() < 1 ? Vec2() : goal - now;
  };
  Play(game.engine, {aim.pixels, goal, 0.3, 0.2, correction});
  return {};
}

std::string RevealNode(Game& game, const Arguments& arguments, json&) {
  return Reveal(game.engine, arguments.name);
}

Vec2 PointOf(const Game& game, const Arguments& arguments) {
  return Screen(game.engine)
      .ToPixels({static_cast<float>(arguments.numbers[0]), static_cast<float>(arguments.numbers[1])});
}

std::string Touch(Game& game, const Arguments& arguments, json&) {
  game.engine.GetInput().Press(Finger, PointOf(game, arguments));
  return RunOneFrame(game);
}

std::string Move(Game& game, const Arguments& arguments, json&) {
  game.engine.GetInput().Move(Finger, PointOf(game, arguments));
  return RunOneFrame(game);
}

std::string Release(Game& game, const Arguments&, json&) {
  game.engine.GetInput().Release(Finger);
  return RunOneFrame(game);
}

std::string PressKey(Game& game, const Arguments& arguments, json&) {
  if (arguments.name != "escape") return "the only key is 'escape'";
  game.engine.GetInput().PressKey(engine::Key::Back);
  return RunOneFrame(game);
}

// --- reading the screen

std::string Texts(Game& game, const Arguments&, json& answer) {
  answer["texts"] = Screen(game.engine).Texts();
  return {};
}

std::string Cuts(Game& game, const Arguments&, json& answer) {
  answer["cuts"] = FindCutTexts(Screen(game.engine));
  return {};
}

std::string TopScreen(Game& game, const Arguments&, json& answer) {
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

std::string Tree(Game& game, const Arguments& arguments, json& answer) {
  const Screen screen(game.engine);
  const engine::Node* top = arguments.name.empty() ? nullptr : screen.Find(arguments.name);
  if (!top && !arguments.name.empty()) return screen.AimAt(arguments.name).refusal;
  answer["nodes"] = json::array();
  for (const SeenNode& node : screen.Nodes(top)) answer["nodes"].push_back(ToJson(node));
  return {};
}

std::string Shot(Game& game, const Arguments& arguments, json&) {
  const bool isSaved = game.engine.GetRenderer().SaveScreen(base::Path(arguments.name));
  return isSaved ? "" : "cannot write " + std::string(arguments.name);
}

// --- the device

std::string Focus(Game& game, const Arguments& arguments, json&) {
  if (arguments.name != "on" && arguments.name != "off") return "expected 'on' or 'off'";
  game.engine.SetFocus(arguments.name == "on");
  return RunOneFrame(game);
}

std::string Rotate(Game& game, const Arguments&, json&) {
  game.engine.GetDevice().Rotate();
  return RunOneFrame(game);
}

// Simulates a player who leaves the game and returns to it by tapping a link in another app.
std::string Link(Game& game, const Arguments& arguments, json&) {
  auto* native = core::ProjectContext::GetInstance<platform::SimulatedDevice>();
  if (!native) return NotStarted;
  native->Script().Link = arguments.name;
  GoAway(game.engine, 1);
  return RunOneFrame(game);
}

std::string Events(Game& game, const Arguments&, json& answer) {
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

std::string Notifications(Game&, const Arguments&, json& answer) {
  const auto* native = core::ProjectContext::GetInstance<platform::SimulatedDevice>();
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

std::string Network(Game& game, const Arguments& arguments, json&) {
  using enum engine::Reachability;
  if (arguments.name != "on" && arguments.name != "off") return "expected 'on' or 'off'";
  game.engine.GetDevice().reachability = arguments.name == "on" ? LocalNetwork : None;
  return RunOneFrame(game);
}

std::string MoveClock(Game& game, const Arguments& arguments, json&) {
  constexpr double MaxSeconds = 100 * 366 * 86400.0;
  if (std::abs(arguments.numbers[0]) > MaxSeconds) return "the clock can't be moved by more than a century";
  const auto by = base::TimeSpan::FromSeconds(arguments.numbers[0]);
  auto& clock = static_cast<base::SimulatedClock&>(*game.engine.GetRuntime().clock);
  clock.SetUtc(clock.UtcNow() + by);
  if (auto* servers = core::ProjectContext::GetInstance<servers::BuiltInServers>())
    servers->deviceAhead = servers->deviceAhead + by;
  return RunOneFrame(game);
}

std::string DelayAds(Game&, const Arguments& arguments, json&) {
  auto* native = core::ProjectContext::GetInstance<platform::SimulatedDevice>();
  if (!native) return NotStarted;
  if (arguments.numbers[0] < 0) return NegativeTime;
  for (const char* answer : {"EAInterstitialStateChanged", "EARewardedStateChanged"})
    native->Script().Delays[answer] = static_cast<float>(arguments.numbers[0]);
  return {};
}

std::string FailService(Game&, const Arguments& arguments, json&) {
  auto* servers = core::ProjectContext::GetInstance<servers::BuiltInServers>();
  if (!servers) return "only the simulated servers in the game can be made to fail";
  const std::vector<std::string> parts = base::Split(arguments.name, ' ');
  if (parts.size() == 2 && servers->SimulateFault(parts[0], parts[1])) return {};
  return "usage: fail SERVICE|all STATUS|hang|cut|garbage|slow|none";
}

std::string Requests(Game& game, const Arguments&, json& answer) {
  answer["requests"] = json::array();
  for (const engine::SentRequest& each : game.engine.GetWeb().TakeSentRequests())
    answer["requests"].push_back(
        {{"method", MethodName(each.method)}, {"url", each.address}, {"status", each.status}});
  return {};
}

// --- the game

std::string Win(Game& game, const Arguments&, json&) {
  return WinLevel(game.engine);
}

std::string Enter(Game& game, const Arguments& arguments, json&) {
  if (arguments.name != "right" && arguments.name != "wrong") return "expected 'right' or 'wrong'";
  return EnterDigit(game.engine, arguments.name == "right");
}

std::string Open(Game& game, const Arguments& arguments, json& answer) {
  const auto* known = core::ProjectContext::GetInstance<ui::NamedWindows>();
  auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>();
  if (!known || !windows) return NotStarted;
  if (arguments.name.empty()) {
    answer["windows"] = json::array();
    for (const auto& [name, opener] : known->All()) answer["windows"].push_back(name);
    return {};
  }
  const auto found = known->All().find(arguments.name);
  if (found == known->All().end()) return "there is no window '" + std::string(arguments.name) + "'";
  if (!engine::RunSafely("Driver.Open", [&] { found->second(*windows); })) return "the window did not open";
  return RunOneFrame(game);
}

std::string Start(Game& game, const Arguments& arguments, json&) {
  app::LevelRequest level;
  std::string refusal = app::ParseLevelRequest(arguments.name, level);
  if (refusal.empty()) refusal = app::OpenLevel(level.mode, level.difficulty, level.id);
  if (refusal.empty()) RunOneFrame(game);
  return refusal;
}

std::string Migrate(Game& game, const Arguments& arguments, json&) {
  return ImportOldFiles(game.engine, arguments.name);
}

std::string Quit(Game& game, const Arguments&, json&) {
  game.engine.Quit();
  game.state = Driver::State::Ended;
  return {};
}

std::string Die(Game& game, const Arguments&, json&) {
  game.state = Driver::State::Killed;
  return {};
}

// --- parsing commands

struct Command {
  std::string_view name;
  enum class Name { None, Optional, Needed } takesName;
  std::size_t numbers;
  const char* usage;
  std::string (*run)(Game& game, const Arguments& arguments, json& answer);
};

using enum Command::Name;
constexpr Command Commands[]{
    {"wait", None, 1, "SECONDS", Wait},
    {"away", None, 1, "SECONDS", Away},
    {"tap", Needed, 0, "NAME", Tap},
    {"hold", Needed, 1, "NAME SECONDS", Hold},
    {"drag", Needed, 3, "NAME RIGHT DOWN SECONDS", Drag},
    {"drop", Needed, 0, "NAME TARGET", Drop},
    {"reveal", Needed, 0, "NAME", RevealNode},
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

// Splits the text after a command into a name and numbers. Returns std::nullopt if these don't match the
// arguments that the command takes.
std::optional<Arguments> ParseArguments(const Command& command, std::string_view text) {
  Arguments arguments;
  for (std::size_t i = 0; i < command.numbers; ++i) {
    text = Trim(text);
    const std::size_t space = text.find_last_of(" \t");
    const auto number = ParseNumber<double>(space == std::string_view::npos ? text : text.substr(space + 1));
    if (!number) return std::nullopt;
    arguments.numbers.insert(arguments.numbers.begin(), *number);
    text = text.substr(0, space == std::string_view::npos ? 0 : space);
  }
  arguments.name = Trim(text);
  const bool isNameMissing = arguments.name.empty() && command.takesName == Command::Name::Needed;
  const bool isTooMuch = !arguments.name.empty() && command.takesName == Command::Name::None;
  return isNameMissing || isTooMuch ? std::nullopt : std::optional(arguments);
}

std::string RunCommand(Game& game, std::string_view line, json& answer) {
  line = Trim(line);
  const std::string_view name = line.substr(0, line.find_first_of(" \t"));
  const auto command = std::ranges::find(Commands, name, &Command::name);
  if (command == std::end(Commands)) return "unknown command '" + std::string(name) + "'";
  const std::optional<Arguments> arguments = ParseArguments(*command, line.substr(name.size()));
  if (!arguments) return "usage: " + std::string(name) + " " + command->usage;
  return command->run(game, *arguments, answer);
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
