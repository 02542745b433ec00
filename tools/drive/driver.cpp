/*
 * Turns one line of text into an action on the running game and one line of JSON. Driver::Run()
 * hands the line to RunCommand(), which finds its entry in the table Commands, lets
 * ParseArguments() split the rest into a name and numbers, and calls the entry's function. That
 * function adds its results to the response and returns an error text, which is empty on success.
 * The functions share one Game, which holds the engine, the state and the position reached in the
 * analytics file. Many functions run a frame after a change, so that the game handles it before
 * the next command.
 */
#include "tools/drive/driver.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "app/open_level.h"
#include "base/number_text.h"
#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "platform/simulated_device/simulated_device.h"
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

// The answer of commands that need a service which ProjectContext doesn't have yet.
constexpr const char* NotStarted = "the game is still starting";
constexpr const char* NegativeTime = "the number of seconds can't be negative";

// The arguments of a command: a name, which may contain spaces, followed by numbers.
struct Arguments {
  // Points into the line passed to Driver::Run(), so it must not be kept after the command has
  // returned.
  std::string_view name;
  // In the order in which they were typed. ParseArguments() makes sure that there are exactly as
  // many as the command's entry asks for, so the functions use fixed indices without checking the
  // size.
  std::vector<double> numbers;
};

// The commands. Each function returns an error message, or an empty string on success.

// --- time

std::string RunOneFrame(Game& game) {
  PassTime(game.engine, FrameSeconds);
  return {};
}

std::string Wait(Game& game, const Arguments& arguments, json&) {
  const double seconds = arguments.numbers[0];
  // Testing the sign is enough here, because ParseArguments() has already rejected infinity and
  // values that aren't numbers.
  if (seconds < 0) return NegativeTime;
  PassTime(game.engine, seconds);
  return {};
}

std::string WaitInBackground(Game& game, const Arguments& arguments, json&) {
  const double seconds = arguments.numbers[0];
  if (seconds < 0) return NegativeTime;
  SpendTimeInBackground(game.engine, seconds);
  return {};
}

// --- touches and keys

std::string TapNodeByName(Game& game, const Arguments& arguments, json&) {
  return TapNode(game.engine, arguments.name);
}

std::string HoldNode(Game& game, const Arguments& arguments, json&) {
  const double seconds = arguments.numbers[0];
  if (seconds < 0) return NegativeTime;
  return TapNode(game.engine, arguments.name, seconds);
}

std::string DragNode(Game& game, const Arguments& arguments, json&) {
  const auto right = static_cast<float>(arguments.numbers[0]);
  const auto down = static_cast<float>(arguments.numbers[1]);
  const double seconds = arguments.numbers[2];
  const Screen screen(game.engine);
  const TapPosition start = screen.FindTapPosition(arguments.name);
  if (!start.error.empty()) return start.error;
  // The command counts downwards as positive, but y grows upwards on the screen, so the sign of
  // `down` is flipped. With 2 pixels per unit, 30 to the right and 40 down become a movement of
  // (60, -80) pixels.
  const Vec2 movedPixels = Vec2{right, -down} * screen.PixelsPerUnit();
  // A drag takes at least one frame. Zero or negative seconds are therefore raised to FrameSeconds
  // and aren't an error, unlike in `wait` and `hold`.
  PerformGesture(
      game.engine,
      {.from = start.pixels, .to = start.pixels + movedPixels, .seconds = std::max(seconds, FrameSeconds)});
  return {};
}

std::string DropNodeOnTarget(Game& game, const Arguments& arguments, json&) {
  // Splits at the last space, so the name of the dragged node may contain spaces but the target's
  // may not: "big tile slot" drags "big tile" to "slot".
  const std::size_t space = arguments.name.rfind(' ');
  if (space == std::string_view::npos) return "usage: drop NAME TARGET";
  const std::string_view draggedName = arguments.name.substr(0, space);
  const std::string_view targetName = arguments.name.substr(space + 1);
  const Screen screen(game.engine);
  // The dragged node has to be tappable, because the finger really goes down on it. The target
  // only needs a position.
  const TapPosition start = screen.FindTapPosition(draggedName);
  if (!start.error.empty()) return start.error;
  // The target may be covered by another node, so also look for nodes that aren't visible.
  const engine::Node* target = screen.Find(targetName);
  if (!target) target = screen.FindActiveNode(targetName);
  // Both searches have failed, so FindTapPosition() is called just for its explanation.
  if (!target) return screen.FindTapPosition(targetName).error;

  const auto findCentre = [&screen](const engine::Node& node) {
    return screen.ToPixels(screen.AreaOf(node).Center());
  };
  const Vec2 targetCentre = findCentre(*target);
  // Some nodes are drawn next to the finger while they are dragged. Move the finger until the node itself is
  // over the target.
  const auto findDistanceToTarget = [&, draggedNode = base::Ref(*screen.Find(draggedName))] {
    // The node may be destroyed during the gesture, which is why it is held as a Ref and tested on
    // each call. Once it is gone, the start position replaces its centre, which counts as not
    // moved and gives a distance of zero.
    const Vec2 centre = draggedNode ? findCentre(*draggedNode) : start.pixels;
    // A node that is less than one pixel from the start of the touch counts as not dragged yet,
    // and the distance is zero. After that it is the way still to go: with the target at (300,
    // 100) and the node at (280, 140), the result is (20, -40).
    const bool hasMoved = (centre - start.pixels).Length() >= 1;
    return hasMoved ? targetCentre - centre : Vec2();
  };
  PerformGesture(game.engine, {.from = start.pixels,
                               .to = targetCentre,
                               .seconds = 0.3,
                               .restSeconds = 0.2,
                               .findDistanceFromDraggedNodeToTarget = findDistanceToTarget});
  return {};
}

std::string ScrollToNode(Game& game, const Arguments& arguments, json&) {
  return ScrollIntoView(game.engine, arguments.name);
}

Vec2 ToTouchedPixels(const Game& game, const Arguments& coordinates) {
  const auto x = static_cast<float>(coordinates.numbers[0]);
  const auto y = static_cast<float>(coordinates.numbers[1]);
  // Builds a new Screen for each touch, so the conversion doesn't rely on one made before an
  // earlier command, such as `rotate`.
  return Screen(game.engine).ToPixels({x, y});
}

std::string PutFingerDown(Game& game, const Arguments& coordinates, json&) {
  // `touch`, `move` and `release` use the same Finger, so together they form one gesture that can
  // span several commands. Use them in that order, with `wait` in between to keep the finger down
  // for longer.
  game.engine.GetInput().Press(Finger, ToTouchedPixels(game, coordinates));
  return RunOneFrame(game);
}

std::string MoveFinger(Game& game, const Arguments& coordinates, json&) {
  game.engine.GetInput().Move(Finger, ToTouchedPixels(game, coordinates));
  return RunOneFrame(game);
}

std::string LiftFinger(Game& game, const Arguments&, json&) {
  game.engine.GetInput().Release(Finger);
  return RunOneFrame(game);
}

std::string PressKey(Game& game, const Arguments& arguments, json&) {
  if (arguments.name != "escape") return "the only key is 'escape'";
  game.engine.GetInput().PressKey(engine::Key::Back);
  return RunOneFrame(game);
}

// --- reading the screen

std::string ListTexts(Game& game, const Arguments&, json& response) {
  response["texts"] = Screen(game.engine).Texts();
  return {};
}

std::string ListUnreadableTexts(Game& game, const Arguments&, json& response) {
  response["cuts"] = FindUnreadableTexts(Screen(game.engine));
  return {};
}

std::string ListWindows(Game& game, const Arguments&, json& response) {
  const std::vector<std::string> windowIds = ListOpenWindows(game.engine);
  // The last window in the list is reported as the current screen: for the windows A and B,
  // `screen` is B and `stack` is [A, B]. Without open windows, `screen` is an empty string and
  // `stack` an empty list.
  response["screen"] = windowIds.empty() ? "" : windowIds.back();
  response["stack"] = windowIds;
  return {};
}

json ToJson(const NodeDescription& node) {
  json fields{{"name", node.name}, {"path", node.path},    {"x", node.area.x},
              {"y", node.area.y},  {"w", node.area.width}, {"h", node.area.height}};
  if (!node.text.empty()) fields["text"] = node.text;
  if (!node.colour.empty()) fields["colour"] = node.colour;
  // Tests whether there is a value, not what it is, so a disabled node gets "enabled": false,
  // while a node without this property has no such field.
  if (node.isEnabled) fields["enabled"] = *node.isEnabled;
  return fields;
}

std::string ListNodes(Game& game, const Arguments& arguments, json& response) {
  const std::string_view parentName = arguments.name;
  const Screen screen(game.engine);
  const engine::Node* parent = parentName.empty() ? nullptr : screen.Find(parentName);
  // A null parent is an error only if a name was given. Without a name it is passed on to
  // DescribeNodes() as it is.
  if (!parent && !parentName.empty()) return screen.ExplainWhyNotFound(parentName);
  // Creates the list before filling it, so that an empty result is [] and not a missing field. The
  // other commands that fill a list in a loop do the same.
  response["nodes"] = json::array();
  for (const NodeDescription& node : screen.DescribeNodes(parent)) response["nodes"].push_back(ToJson(node));
  return {};
}

std::string SaveScreenshot(Game& game, const Arguments& arguments, json&) {
  const bool isSaved = game.engine.GetRenderer().SaveScreen(base::Path(arguments.name));
  return isSaved ? "" : "cannot write " + std::string(arguments.name);
}

// --- the device

std::string SetWindowFocus(Game& game, const Arguments& arguments, json&) {
  if (arguments.name != "on" && arguments.name != "off") return "expected 'on' or 'off'";
  game.engine.SetFocus(arguments.name == "on");
  return RunOneFrame(game);
}

std::string RotateDevice(Game& game, const Arguments&, json&) {
  game.engine.GetDevice().Rotate();
  return RunOneFrame(game);
}

// Simulates a player who leaves the game and returns to it by tapping a link in another app.
std::string ReturnThroughLink(Game& game, const Arguments& arguments, json&) {
  auto* device = core::ProjectContext::GetInstance<platform::SimulatedDevice>();
  if (!device) return NotStarted;
  // Has to be set before the game goes to the background, so that the link is already there when
  // the game returns.
  device->Script().Link = arguments.name;
  SpendTimeInBackground(game.engine, 1);
  return RunOneFrame(game);
}

std::string ListNewAnalyticsEvents(Game& game, const Arguments&, json& response) {
  const base::Path file = platform::ReportFile::PathIn(game.engine.Settings().dataFolder);
  // A file that can't be read counts as empty, which leads to an empty list of events and not to
  // an error.
  const std::string reports = base::ReadText(file).value_or("");
  const std::size_t sessionStart = reports.rfind(platform::ReportFile::SessionStart);
  // Starts at the later of two positions: the end of the previous reading and the start of the
  // last session. If 200 bytes were read and the session starts at byte 350, reading starts at
  // 350; if it starts at 100, reading starts at 200. Without any session start, rfind() returns
  // npos, the largest possible value, which is limited to the size of the file, so nothing is
  // listed.
  const std::size_t firstNewByte = std::min(std::max(game.reportBytesRead, sessionStart), reports.size());
  game.reportBytesRead = reports.size();

  response["events"] = json::array();
  for (const std::string& line : base::Split(std::string_view(reports).substr(firstNewByte), '\n')) {
    // With exceptions turned off, a line that isn't JSON gives a discarded value. That isn't an
    // object, so the next line skips it.
    const json report = json::parse(line, nullptr, false);
    if (!report.is_object() || report["kind"] != "event") continue;
    response["events"].push_back({{"name", report["id"]}, {"parameters", report["parameters"]}});
  }
  return {};
}

std::string ListNotifications(Game&, const Arguments&, json& response) {
  const auto* device = core::ProjectContext::GetInstance<platform::SimulatedDevice>();
  if (!device) return NotStarted;
  response["notifications"] = json::array();
  for (const platform::SimulatedNotification& notification : device->Notifications())
    response["notifications"].push_back({{"id", notification.id},
                                         {"channel", notification.channel},
                                         {"title", notification.title},
                                         {"text", notification.text},
                                         {"time", notification.time}});
  return {};
}

// --- the network

std::string SwitchNetwork(Game& game, const Arguments& arguments, json&) {
  using enum engine::Reachability;
  if (arguments.name != "on" && arguments.name != "off") return "expected 'on' or 'off'";
  // This `None` belongs to engine::Reachability and comes from the `using enum` inside this
  // function. The `None` in the table Commands belongs to another enum.
  game.engine.GetDevice().reachability = arguments.name == "on" ? LocalNetwork : None;
  return RunOneFrame(game);
}

std::string MoveDeviceClock(Game& game, const Arguments& arguments, json&) {
  // Counts each year as a leap year, which makes 3,162,240,000 seconds, slightly more than a real
  // century. The limit applies in both directions.
  constexpr double SecondsPerCentury = 100 * 366 * 86400.0;
  const double seconds = arguments.numbers[0];
  if (std::abs(seconds) > SecondsPerCentury) return "the clock can't be moved by more than a century";
  const auto change = base::TimeSpan::FromSeconds(seconds);
  // The cast isn't checked at run time, so the engine must have been created with a
  // SimulatedClock.
  auto& clock = static_cast<base::SimulatedClock&>(*game.engine.GetRuntime().clock);
  clock.SetUtc(clock.UtcNow() + change);
  // The built-in servers keep track of how far the device clock is ahead of the real time, so both
  // have to change by the same amount. Moving the clock by 3600 and then by -600 seconds adds 3000
  // to the offset. GameProcess carries this offset over to the next start of the game.
  if (auto* servers = core::ProjectContext::GetInstance<servers::BuiltInServers>())
    servers->deviceClockOffset = servers->deviceClockOffset + change;
  return RunOneFrame(game);
}

std::string DelayAds(Game&, const Arguments& arguments, json&) {
  auto* device = core::ProjectContext::GetInstance<platform::SimulatedDevice>();
  if (!device) return NotStarted;
  const double seconds = arguments.numbers[0];
  if (seconds < 0) return NegativeTime;
  // Both messages get the same delay, and using the command again overwrites it.
  for (const char* adLoadedMessage : {"EAInterstitialStateChanged", "EARewardedStateChanged"})
    device->Script().Delays[adLoadedMessage] = static_cast<float>(seconds);
  return {};
}

std::string MakeServiceFail(Game&, const Arguments& arguments, json&) {
  auto* servers = core::ProjectContext::GetInstance<servers::BuiltInServers>();
  if (!servers) return "only the simulated servers in the game can be made to fail";
  const std::vector<std::string> serviceAndFailure = base::Split(arguments.name, ' ');
  const bool hasBoth = serviceAndFailure.size() == 2;
  // The usage below answers two cases: a wrong number of words, and a pair that SimulateFault()
  // doesn't accept.
  if (hasBoth && servers->SimulateFault(serviceAndFailure[0], serviceAndFailure[1])) return {};
  return "usage: fail SERVICE|all STATUS|hang|cut|garbage|slow|none";
}

std::string ListNewRequests(Game& game, const Arguments&, json& response) {
  response["requests"] = json::array();
  for (const engine::SentRequest& request : game.engine.GetWeb().TakeSentRequests())
    response["requests"].push_back(
        {{"method", MethodName(request.method)}, {"url", request.address}, {"status", request.status}});
  return {};
}

// --- the game

std::string WinCurrentLevel(Game& game, const Arguments&, json&) {
  return WinLevel(game.engine);
}

std::string EnterRightOrWrongDigit(Game& game, const Arguments& arguments, json&) {
  if (arguments.name != "right" && arguments.name != "wrong") return "expected 'right' or 'wrong'";
  return EnterDigit(game.engine, arguments.name == "right");
}

std::string ListNamedWindows(const ui::NamedWindows& namedWindows, json& response) {
  response["windows"] = json::array();
  for (const auto& [name, openWindow] : namedWindows.All()) response["windows"].push_back(name);
  return {};
}

std::string OpenNamedWindow(Game& game, const ui::NamedWindows& namedWindows, ui::WindowsManager& manager,
                            std::string_view name) {
  const auto window = namedWindows.All().find(name);
  // Comparing these iterators is only valid as long as All() returns a reference to the same map
  // on each call, not a copy.
  if (window == namedWindows.All().end()) return "there is no window '" + std::string(name) + "'";
  const auto& openWindow = window->second;
  // If the window can't be opened, the command reports this as its error and doesn't run a frame.
  if (!engine::RunSafely("Driver.Open", [&] { openWindow(manager); })) return "the window did not open";
  return RunOneFrame(game);
}

std::string OpenOrListNamedWindows(Game& game, const Arguments& arguments, json& response) {
  const auto* namedWindows = core::ProjectContext::GetInstance<ui::NamedWindows>();
  auto* manager = core::ProjectContext::GetInstance<ui::WindowsManager>();
  if (!namedWindows || !manager) return NotStarted;
  // The table marks the name of `open` as optional, so an empty name gets this far and asks for
  // the list.
  if (arguments.name.empty()) return ListNamedWindows(*namedWindows, response);
  return OpenNamedWindow(game, *namedWindows, *manager, arguments.name);
}

std::string StartLevel(Game& game, const Arguments& arguments, json&) {
  app::LevelRequest level;
  std::string error = app::ParseLevelRequest(arguments.name, level);
  // Each step runs only if the previous ones succeeded, so `level` isn't used unless it was
  // parsed, and no frame runs after a failure.
  if (error.empty()) error = app::OpenLevel(level.mode, level.difficulty, level.id);
  if (error.empty()) RunOneFrame(game);
  return error;
}

std::string ImportFilesOfOldApp(Game& game, const Arguments& arguments, json&) {
  return ImportOldFiles(game.engine, arguments.name);
}

std::string QuitGame(Game& game, const Arguments&, json&) {
  game.engine.Quit();
  game.state = Driver::State::Ended;
  return {};
}

std::string KillGame(Game& game, const Arguments&, json&) {
  // Only records the state. Unlike `quit`, this doesn't tell the engine, so the code that reads
  // GetState() has to end the game.
  game.state = Driver::State::Killed;
  return {};
}

// --- parsing commands

struct Command {
  std::string_view name;
  // None rejects any text that is left after the numbers are taken off, Required rejects an empty
  // rest, and Optional accepts both.
  enum class NameArgument { None, Optional, Required } nameArgument;
  // These numbers are taken from the end of the line, and what remains is the name.
  std::size_t numberCount;
  const char* usage;
  // Called only with arguments that match this entry.
  std::string (*run)(Game& game, const Arguments& arguments, json& response);
};

using enum Command::NameArgument;
// The number count must cover each index that the function reads: DragNode() uses numbers[0] to
// numbers[2], so its entry says 3. Names have to be unique, since the search stops at the first
// match.
constexpr Command Commands[]{
    {"wait", None, 1, "SECONDS", Wait},
    {"away", None, 1, "SECONDS", WaitInBackground},
    {"tap", Required, 0, "NAME", TapNodeByName},
    {"hold", Required, 1, "NAME SECONDS", HoldNode},
    {"drag", Required, 3, "NAME RIGHT DOWN SECONDS", DragNode},
    {"drop", Required, 0, "NAME TARGET", DropNodeOnTarget},
    {"reveal", Required, 0, "NAME", ScrollToNode},
    {"touch", None, 2, "X Y", PutFingerDown},
    {"move", None, 2, "X Y", MoveFinger},
    {"release", None, 0, "", LiftFinger},
    {"key", Required, 0, "escape", PressKey},
    {"texts", None, 0, "", ListTexts},
    {"cuts", None, 0, "", ListUnreadableTexts},
    {"screen", None, 0, "", ListWindows},
    {"tree", Optional, 0, "[NAME]", ListNodes},
    {"shot", Required, 0, "FILE.png", SaveScreenshot},
    {"focus", Required, 0, "on|off", SetWindowFocus},
    {"rotate", None, 0, "", RotateDevice},
    {"link", Required, 0, "URL", ReturnThroughLink},
    {"events", None, 0, "", ListNewAnalyticsEvents},
    {"notifications", None, 0, "", ListNotifications},
    {"network", Required, 0, "on|off", SwitchNetwork},
    {"clock", None, 1, "SECONDS", MoveDeviceClock},
    {"fail", Required, 0, "SERVICE HOW", MakeServiceFail},
    {"ads", None, 1, "SECONDS", DelayAds},
    {"requests", None, 0, "", ListNewRequests},
    {"start", Required, 0, "MODE DIFFICULTY [ID]", StartLevel},
    {"win", None, 0, "", WinCurrentLevel},
    {"enter", Required, 0, "right|wrong", EnterRightOrWrongDigit},
    {"open", Optional, 0, "[NAME]", OpenOrListNamedWindows},
    {"migrate", Required, 0, "android|ios DIR", ImportFilesOfOldApp},
    {"quit", None, 0, "", QuitGame},
    {"die", None, 0, "", KillGame},
};

// Splits the text after a command into a name and numbers. Returns std::nullopt if these don't match the
// command.
std::optional<Arguments> ParseArguments(const Command& command, std::string_view text) {
  Arguments arguments;
  // Reads the numbers from the end, because the name before them may contain spaces. For `drag`,
  // "new game 30 40 0.5" gives 0.5, then 40, then 30, and leaves the name "new game". For `tap`,
  // which takes no numbers, "level 3" stays a name as a whole.
  for (std::size_t i = 0; i < command.numberCount; ++i) {
    text = base::Trim(text);
    const std::size_t lastSpace = text.find_last_of(" \t");
    // If there is no space, the number is all that is left and starts at 0, as in `wait 1.5`.
    // Cutting the text there leaves an empty name.
    const std::size_t numberStart = lastSpace == std::string_view::npos ? 0 : lastSpace + 1;
    const auto number = base::ParseExactNumber<double>(text.substr(numberStart));
    // NaN has to be rejected here: comparisons with it are false, so it would pass checks such as
    // `seconds < 0` in the commands.
    if (!number || !std::isfinite(*number)) return std::nullopt;
    // Inserted at the front, because the last number is read first.
    arguments.numbers.insert(arguments.numbers.begin(), *number);
    text = text.substr(0, numberStart);
  }
  arguments.name = base::Trim(text);
  const bool isNameMissing = arguments.name.empty() && command.nameArgument == Required;
  const bool hasUnexpectedName = !arguments.name.empty() && command.nameArgument == None;
  if (isNameMissing || hasUnexpectedName) return std::nullopt;
  return arguments;
}

std::string RunCommand(Game& game, std::string_view line, json& response) {
  line = base::Trim(line);
  // Without a space or tab, the search returns npos and substr() takes the whole line, so the
  // arguments are empty. An empty line gives an empty name and ends as an unknown command.
  const std::string_view name = line.substr(0, line.find_first_of(" \t"));
  const auto command = std::ranges::find(Commands, name, &Command::name);
  if (command == std::end(Commands)) return "unknown command '" + std::string(name) + "'";
  const std::optional<Arguments> arguments = ParseArguments(*command, line.substr(name.size()));
  if (!arguments) return "usage: " + std::string(name) + " " + command->usage;
  return command->run(game, *arguments, response);
}
}  // namespace

// Reports errors of commands as JSON with "ok": false. Fields that a command added before it
// failed stay in the response.
std::string Driver::Run(std::string_view line) {
  json response;
  const std::string error = RunCommand(_game, line, response);
  response["ok"] = error.empty();
  if (!error.empty()) response["error"] = error;
  // An indent of -1 keeps the response on a single line, since line breaks inside texts are
  // escaped. `false` leaves characters outside ASCII as they are. `replace` writes a replacement
  // character for invalid UTF-8, which can come from the command line itself through an error
  // message; the default would throw an exception.
  return response.dump(-1, ' ', false, json::error_handler_t::replace);
}

}  // namespace drive
