#include "base/terms/game_modes.h"

#include <stdexcept>
#include <string>

#include "base/terms/keys.h"

namespace base {

namespace {
std::invalid_argument NoTutorial(std::string_view mode) {
  return std::invalid_argument("Tutorial type for game mode " + std::string(mode) + " not found!");
}
}  // namespace

TutorialType GetTutorialType(GameMode mode) {
  if (mode < GameMode::Classic || mode > GameMode::EvenOdd) throw NoTutorial(NameOf(mode));
  return static_cast<TutorialType>(static_cast<int>(mode) + 1);
}

GameMode GetGameMode(TutorialType type) {
  if (type < TutorialType::ClassicSudoku || type > TutorialType::EvenOddSudoku)
    throw NoTutorial(type == TutorialType::MathPuzzle ? "MathPuzzle"
                                                      : std::to_string(static_cast<int>(type)));
  return static_cast<GameMode>(static_cast<int>(type) - 1);
}

std::string_view ToAnalyticsString(GameType type) {
  switch (type) {
    case GameType::Default:
      return "classic";
    case GameType::LiveOps:
    case GameType::EventsLimited:
      return "event";
    case GameType::DailyChallenge:
      return "daily";
    default:
      throw std::out_of_range("gameType");
  }
}

std::string_view ToAnalyticsString(StatisticsPeriod period) {
  static constexpr std::array<std::string_view, 5> Texts{"day", "week", "month", "year", "all time"};
  const auto index = static_cast<std::size_t>(period);
  if (index >= Texts.size()) throw std::out_of_range("statisticsPeriod");
  return Texts[index];
}

std::string_view GetNotificationIconName(GameMode mode) {
  static constexpr std::array<std::string_view, 6> Icons{"ic_classic",  "ic_killer", "ic_jigsaw",
                                                         "ic_moreless", "ic_kakuro", "ic_evenodd"};
  return Icons.at(static_cast<std::size_t>(mode));
}

std::string_view GetKeyValueKey(GameMode mode) {
  static constexpr std::array<std::string_view, 6> Keys{
      KeyValueConsts::ClassicTutorialShown, KeyValueConsts::KillerTutorialShown,
      KeyValueConsts::JigsawTutorialShown,  KeyValueConsts::MoreLessTutorialShown,
      KeyValueConsts::KakuroTutorialShown,  KeyValueConsts::EvenOddTutorialShown};
  const auto index = static_cast<std::size_t>(mode);
  return index < Keys.size() ? Keys[index] : std::string_view();
}

}  // namespace base
