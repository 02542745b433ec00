#include "tools/drive/driver.h"

#include <charconv>
#include <nlohmann/json.hpp>

#include "base/text.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "tools/drive/screen.h"

namespace drive {

using nlohmann::json;

namespace {
using base::Vec2;
using Game = Driver::Game;

constexpr int Finger = 0;
constexpr double FramesPerSecond = 60;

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

template <class Table>
auto FindIn(const Table& table, std::string_view name) {
  const auto found = std::ranges::find(table, name, [](const auto& entry) { return entry.first; });
  return found == table.end() ? std::nullopt : std::optional(found->second);
}

// Each of the following answers why it refuses, or nothing.

// --- time

std::string PassTime(Game& game, double seconds) {
  if (seconds < 0) return "time runs forwards";
  for (auto frames = std::llround(seconds * FramesPerSecond); frames > 0 && !game.engine.IsQuitting();
       --frames)
    game.engine.Frame();
  return {};
}

std::string PassFrame(Game& game) {
  return PassTime(game, 1 / FramesPerSecond);
}

std::string Wait(Game& game, const Words& words, json&) {
  return PassTime(game, words.numbers[0]);
}

// The clocks go on, but there are no frames.
std::string Away(Game& game, const Words& words, json&) {
  if (words.numbers[0] < 0) return "time runs forwards";
  game.engine.SetFocus(false);
  game.engine.SetPaused(true);
  PassFrame(game);
  static_cast<base::SteppedClock&>(*game.engine.GetRuntime().clock).Advance(words.numbers[0]);
  game.engine.SetPaused(false);
  game.engine.SetFocus(true);
  return PassFrame(game);
}

// --- fingers and keys

std::string Stroke(Game& game, std::string_view name, double seconds, Vec2 way = {}) {
  const Screen screen(game.engine);
  const Aim aim = screen.AimAt(name);
  if (!aim.refusal.empty()) return aim.refusal;
  if (seconds < 0) return "time runs forwards";
  engine::Input& input = game.engine.GetInput();
  input.Press(Finger, aim.pixels);
  PassFrame(game);
  const auto frames = std::max(1LL, std::llround(seconds * FramesPerSecond));
  for (auto frame = 1LL; frame <= frames && seconds > 0; ++frame) {
    const float part = static_cast<float>(frame) / static_cast<float>(frames);
    input.Move(Finger, aim.pixels + Vec2{way.x, -way.y} * (screen.PixelsPerUnit() * part));
    PassFrame(game);
  }
  input.Release(Finger);
  return PassFrame(game);
}

std::string Tap(Game& game, const Words& words, json&) {
  return Stroke(game, words.name, 0);
}

std::string Hold(Game& game, const Words& words, json&) {
  return Stroke(game, words.name, words.numbers[0]);
}

std::string Drag(Game& game, const Words& words, json&) {
  const Vec2 way{static_cast<float>(words.numbers[0]), static_cast<float>(words.numbers[1])};
  return Stroke(game, words.name, std::max(words.numbers[2], 1 / FramesPerSecond), way);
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
  if (words.name != "on" && words.name != "off") return "'on' or 'off'";
  game.engine.SetFocus(words.name == "on");
  return PassFrame(game);
}

std::string Rotate(Game& game, const Words&, json&) {
  game.engine.GetDevice().Turn();
  return PassFrame(game);
}

// --- the game

std::string Start(Game& game, const Words& words, json&) {
  using enum base::GameMode;
  using enum base::LevelDifficulty;
  constexpr std::array modes{std::pair{"classic", Classic},       std::pair{"killer", Killer},
                             std::pair{"jigsaw", Jigsaw},         std::pair{"kakuro", Kakuro},
                             std::pair{"greater_less", MoreLess}, std::pair{"even_odd", EvenOdd}};
  constexpr std::array difficulties{
      std::pair{"easy", Easy},     std::pair{"medium", Medium},   std::pair{"hard", Hard},
      std::pair{"expert", Expert}, std::pair{"fast", Fast},       std::pair{"giant", Giant},
      std::pair{"evil", Evil},     std::pair{"extreme", Extreme}, std::pair{"legend", Legend}};
  const std::vector<std::string> parts = base::Split(words.name, ' ');
  const auto mode = FindIn(modes, parts[0]);
  if (!mode) return "there is no mode '" + parts[0] + "'";
  const auto difficulty = FindIn(difficulties, parts.size() > 1 ? parts[1] : "");
  if (!difficulty) return "which difficulty: easy, medium, hard, expert, evil, extreme, legend?";
  const auto id = parts.size() > 2 ? ParseNumber<int>(parts[2]) : std::nullopt;
  if (parts.size() > 3 || (parts.size() == 3 && !id)) return "a level's id is a number";
  if (!game.openLevel) return "this game can't open levels";
  std::string refusal = game.openLevel({*mode, *difficulty, id});
  if (refusal.empty()) PassFrame(game);
  return refusal;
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

constexpr std::array Commands{Command{"wait", Command::Name::None, 1, "SECONDS", Wait},
                              Command{"tap", Command::Name::Needed, 0, "NAME", Tap},
                              Command{"hold", Command::Name::Needed, 1, "NAME SECONDS", Hold},
                              Command{"drag", Command::Name::Needed, 3, "NAME RIGHT DOWN SECONDS", Drag},
                              Command{"touch", Command::Name::None, 2, "X Y", Touch},
                              Command{"move", Command::Name::None, 2, "X Y", Move},
                              Command{"release", Command::Name::None, 0, "", Release},
                              Command{"key", Command::Name::Needed, 0, "escape", PressKey},
                              Command{"texts", Command::Name::None, 0, "", Texts},
                              Command{"tree", Command::Name::Optional, 0, "[NAME]", Tree},
                              Command{"shot", Command::Name::Needed, 0, "FILE.png", Shot},
                              Command{"away", Command::Name::None, 1, "SECONDS", Away},
                              Command{"focus", Command::Name::Needed, 0, "on|off", Focus},
                              Command{"rotate", Command::Name::None, 0, "", Rotate},
                              Command{"start", Command::Name::Needed, 0, "MODE DIFFICULTY [ID]", Start},
                              Command{"quit", Command::Name::None, 0, "", Quit},
                              Command{"die", Command::Name::None, 0, "", Die}};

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
  if (command == Commands.end()) return "unknown command '" + std::string(name) + "'";
  const std::optional<Words> words = ReadWords(*command, line.substr(name.size()));
  if (!words) return "it is " + std::string(name) + " " + command->usage;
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
