/*
 * Turns the state of a level, a win total or device figures into analytics events and sends them
 * at once. Two things outlast a call. SendQuitGame() saves the time in the store, and
 * SendContinueGame() later reads it under the same key. SetGameId() sets a parameter common to
 * later events, so it has to run again when another level starts, or they would carry the old id.
 */
#include "game/analytics/sudoku_analytics.h"

#include <algorithm>
#include <array>

#include "base/runtime.h"
#include "core/saves/data_provider.h"
#include "core/services/project_context.h"
#include "game/analytics/feature_analytics.h"
#include "platform/analytics/difficulty_label.h"

namespace game {

using platform::VardimontAnalytics;

namespace {
// Taking the address with `auto` compiles only while Create() has a single overload. Default
// arguments aren't available through the pointer either.
constexpr auto CreateEvent = &VardimontAnalytics::Create;
// Divisors: a win total that is a multiple of one of these triggers its event, so these events
// recur.
constexpr std::array EveryGameWonConfig{5, 10, 30, 50, 75, 100};
// Exact totals: each matches only when the win total equals it.
constexpr std::array GameWonConfigConfig{1, 2, 3, 5, 10, 20, 30, 50, 75, 100};

std::string DifficultyNameOf(const BoardModel& model, base::GameType gameType) {
  return platform::GetDifficultyWithPrefix(gameType, model.Config().Difficulty);
}

// Level 1042 gives "g_game_quit1042". Quit and continue must both build the key here. If the
// format changes, times that were saved under the old keys are no longer found, and continuing
// reports "null".
std::string QuitTimeKeyOf(const BoardModel& model) {
  return "g_game_quit" + std::to_string(model.Config().LevelId);
}

// Falls back to an object without callbacks, so callers can add feature data without a null check.
// The fallback is static because a reference to it is returned. The context is asked on each call,
// so features that are registered later are picked up.
const FeatureAnalytics& Features() {
  static const FeatureAnalytics NoFeatures;
  const auto* features = core::ProjectContext::GetInstance<FeatureAnalytics>();
  return features ? *features : NoFeatures;
}
}  // namespace

VardimontAnalytics CreateLevelEvent(const char* eventId, const BoardModel& model, base::GameType gameType) {
  return CreateEvent(eventId)
      .AddParam("levelId", model.Config().LevelId)
      .AddParam("difficulty", DifficultyNameOf(model, gameType));
}

std::string SudokuAnalytics::GetGameId(const LevelConfig& config, base::GameType gameType) {
  std::string id = std::to_string(config.LevelId);
  for (const std::string_view name :
       {base::NameOf(config.Difficulty), base::NameOf(config.Mode), base::NameOf(gameType)})
    id += "_" + std::string(name);
  return id;
}

void SudokuAnalytics::SetGameId(const LevelConfig& config, base::GameType gameType) {
  VardimontAnalytics::SetCommonParam("game_id", GetGameId(config, gameType));
}

void SudokuAnalytics::SendStartAnyGame(const BoardModel& model, base::GameType gameType,
                                       std::string_view startScreenId, bool hasMistakesLimit,
                                       bool checksMistakes) {
  VardimontAnalytics event = CreateLevelEvent("g_start_anyGame", model, gameType);
  event.AddParam("from", startScreenId)
      .AddParam("mistake_status", hasMistakesLimit)
      .AddParam("check_status", checksMistakes)
      .AddParam("start_numbers", model.Cells().CountPresetCells());
  // Either call may add nothing. Both must come before Send() for their data to be part of the
  // event.
  Features().AddBestScores(event, model.Config().Difficulty);
  Features().AddExperience(event);
  event.Send();
}

void SudokuAnalytics::SendContinueGame(const BoardModel& model, std::string_view startScreenId,
                                       base::GameType gameType, const core::IDataProvider& store) {
  const std::string quitTimeKey = QuitTimeKeyOf(model);
  // "null" means that no quit time is saved for this level, which keeps it apart from "0" for a
  // player who came back within a second.
  std::string secondsSinceQuit = "null";
  if (store.HasKey(quitTimeKey)) {
    // The clock is read once, so the value passed to GetValue() and the end of the interval are
    // the same moment.
    const base::DateTime now = base::Runtime::Current().clock->Now();
    const base::DateTime quitTime = store.GetValue(quitTimeKey, now);
    // The cast drops the fraction: 90.7 seconds become "90".
    secondsSinceQuit = std::to_string(static_cast<int>((now - quitTime).TotalSeconds()));
  }
  // CreateLevelEvent() isn't used here because it would put the level's id and difficulty before
  // `placement`.
  CreateEvent("g_game_continue")
      .AddParam("placement", startScreenId)
      .AddParam("levelId", model.Config().LevelId)
      .AddParam("difficulty", DifficultyNameOf(model, gameType))
      .AddParam("time_1s", secondsSinceQuit)
      .AddParam("count_mistakes", model.Data().Statistics.AllMistakes)
      .Send();
}

void SudokuAnalytics::SendQuitGame(const BoardModel& model, base::GameType gameType,
                                   core::IDataProvider& store) {
  // Replaces the time of an earlier quit from this level, so the next SendContinueGame() measures
  // from the latest one. Continuing doesn't remove the entry.
  store.SetValue(QuitTimeKeyOf(model), base::Runtime::Current().clock->Now());
  CreateLevelEvent("g_game_quit", model, gameType)
      .AddParam("count_mistakes", model.Data().Statistics.AllMistakes)
      .Send();
}

void SudokuAnalytics::SendLoseGame(const BoardModel& model, base::GameType gameType, FailReason reason) {
  // Indexed by the numeric value of FailReason, so the order must follow the enum. A value without
  // a name makes at() throw std::out_of_range.
  static constexpr std::array<std::string_view, 3> Reasons{"none", "mistakes", "time"};
  CreateEvent("g_show_game_over")
      .AddParam("count_mistakes", model.Data().Statistics.AllMistakes)
      .AddParam("levelId", model.Config().LevelId)
      .AddParam("difficulty", DifficultyNameOf(model, gameType))
      .AddParam("time_1s", model.Data().Statistics.Time1S())
      .AddParam("reason", Reasons.at(static_cast<std::size_t>(reason)))
      .Send();
}

void SudokuAnalytics::SendPauseOnAnyGame(const BoardModel& model, base::GameType gameType) {
  CreateLevelEvent("g_pause_anyGame", model, gameType).Send();
}

void SudokuAnalytics::SendPauseOffAnyGame(const BoardModel& model, base::GameType gameType, bool wasAdShown,
                                          std::string_view endedBy) {
  CreateLevelEvent("g_pause_off_anyGame", model, gameType)
      .AddParam("shown_inter", wasAdShown)
      .AddParam("type", endedBy)
      .Send();
}

void SudokuAnalytics::SendSecondChanceTap(const BoardModel& model, base::GameType gameType) {
  // Cells that still have to be filled are stored as 0: with 81 cells, 60 of them non-zero, this
  // reports 21.
  CreateEvent("second_chance_tap")
      .AddParam("cells_left", std::ranges::count(model.Data().Cells, 0))
      .AddParam("difficulty", DifficultyNameOf(model, gameType))
      .Send();
}

void SudokuAnalytics::SendUserProgressCondition() {
  VardimontAnalytics event = CreateEvent("exp_condition");
  // Without rank data the event would be empty, so it is dropped.
  if (Features().AddExperience(event)) event.Send();
}

void SudokuAnalytics::SendStartMessage(const BoardModel& model, base::GameType gameType, float winRate) {
  CreateEvent("g_start_message_show")
      .AddParam("id", model.Config().LevelId)
      .AddParam("difficulty", DifficultyNameOf(model, gameType))
      .AddParam("wr", winRate)
      .Send();
}

void SudokuAnalytics::SendBubbleShow(const BoardModel& model, base::GameType gameType,
                                     std::string_view cellKind, std::string_view action) {
  CreateEvent("g_bubble_show")
      .AddParam("difficulty", DifficultyNameOf(model, gameType))
      .AddParam("level_id", model.Config().LevelId)
      .AddParam("type", cellKind)
      .AddParam("reason", action)
      .Send();
}

// The counts are converted to text, as Boosters holds pairs of strings. If `includesTimeChances`
// is false, the entry for time is missing rather than "0".
SudokuAnalytics::Boosters SudokuAnalytics::GetUsedBoosters(const LevelAnalyticsData& counters,
                                                           bool includesTimeChances) {
  Boosters boosters{{"hints", std::to_string(counters.HintsUsed)},
                    {"smart_hints", std::to_string(counters.HintsSmartUsed)},
                    {"second_chance_mistakes", std::to_string(counters.SecondChanceMistakesUsed)}};
  if (includesTimeChances)
    boosters.emplace_back("second_chance_time", std::to_string(counters.SecondChanceTimeUsed));
  return boosters;
}

// --- after a win

void SudokuAnalytics::SendWinSelectDifficulty(base::LevelDifficulty difficulty) {
  Send("gameResult_newGameMenu_" + platform::GetDifficultyName(difficulty));
}

// One win can send several events: a total of 50 gives "every5game", "every10game", "every50game"
// and then "solved50". Call this once per win, since nothing records what was already sent, and
// with a total of at least 1, since 0 is a multiple of every divisor.
void SudokuAnalytics::SendGamesWonMilestones(int total) {
  for (const int games : EveryGameWonConfig)
    if (total % games == 0) Send("every" + std::to_string(games) + "game");
  if (std::ranges::count(GameWonConfigConfig, total) > 0) Send("solved" + std::to_string(total));
}

// --- deep links and the device

void SudokuAnalytics::DeeplinkOpened(std::string_view deepLinkUrl) {
  CreateEvent("liveops_deeplink_opened").AddParam("link", deepLinkUrl).Send();
}

// The memory and screen sizes are sent as decimal text, but the low-memory flag as the number 1 or
// 0.
void SudokuAnalytics::SendDeviceInfo(const DeviceInfo& device) {
  CreateEvent("device_info")
      .AddParam("ram_available", std::to_string(device.RamAvailable))
      .AddParam("ram_total", std::to_string(device.RamTotal))
      .AddParam("ram_threshold", std::to_string(device.RamThreshold))
      .AddParam("ram_is_low", device.IsRamLow ? 1 : 0)
      .AddParam("screen_width", std::to_string(device.ScreenWidth))
      .AddParam("screen_height", std::to_string(device.ScreenHeight))
      .Send();
}

}  // namespace game
