/*
 * Reports hints and toolbar buttons, with one event per call. Counts, turns and times are read
 * from the board model as they stand at that moment, so whether the model is updated before or
 * after the call changes what is reported. Some events start with CreateLevelEvent(); the others
 * add the same id and difficulty themselves, in a different position or order.
 */
#include "game/analytics/tools_analytics.h"

#include <array>

#include "game/analytics/sudoku_analytics.h"
#include "platform/analytics/difficulty_label.h"

namespace game {

using platform::VardimontAnalytics;

void HintsAnalytics::SendHintRequest(const BoardModel& model, base::GameType gameType) {
  // `hint_count` is the number of hints at the time of the call, so a hint that is added earlier
  // is already included.
  VardimontAnalytics::Create("g_hint_needed")
      .AddParam("hint_count", model.Data().HintsCount.Value())
      .AddParam("levelId", model.Config().LevelId)
      .AddParam("difficulty", platform::GetDifficultyWithPrefix(gameType, model.Config().Difficulty))
      .Send();
}

void HintsAnalytics::SendHintAdd(const BoardModel& model, base::GameType gameType, bool isRewardForAd) {
  // There are just two reasons: a hint that wasn't earned by watching a video is reported as
  // "no_fill".
  VardimontAnalytics::Create("g_hint_add")
      .AddParam("reason", isRewardForAd ? "ad" : "no_fill")
      .AddParam("levelId", model.Config().LevelId)
      .AddParam("difficulty", platform::GetDifficultyWithPrefix(gameType, model.Config().Difficulty))
      .Send();
}

void HintsAnalytics::SendHintUse(const BoardModel& model, base::GameType gameType,
                                 std::string_view hintType) {
  CreateLevelEvent("g_hint_use", model, gameType)
      .AddParam("type", hintType)
      .AddParam("turn", model.Data().Statistics.Turns)
      .AddParam("time_1s", model.Data().Statistics.Time1S())
      .Send();
}

void HintsAnalytics::SendSmartHintNavi(const BoardModel& model, base::GameType gameType, Step step,
                                       std::string_view hintType) {
  // Indexed by Step: Next is 0, Back is 1 and Apply is 2. Reordering only the enum or only this
  // list would send the wrong ids, and a new step without an entry here makes at() throw
  // std::out_of_range.
  static constexpr std::array Events{"g_hint_next", "g_hint_back", "g_hint_apply"};
  VardimontAnalytics::Create(Events.at(static_cast<std::size_t>(step)))
      .AddParam("type", hintType)
      .AddParam("turn", model.Data().Statistics.Turns)
      .AddParam("difficulty", platform::GetDifficultyWithPrefix(gameType, model.Config().Difficulty))
      .AddParam("levelId", model.Config().LevelId)
      .AddParam("time_1s", model.Data().Statistics.Time1S())
      .Send();
}

void HintsAnalytics::SendSmartHintPromo() {
  VardimontAnalytics::Create("g_smarthint_promo").Send();
}

void ToolbarAnalytics::SendToolbarUndo(const BoardModel& model, base::GameType gameType) {
  // The counter is read through Analytics, so the model must hold that object. The same goes for
  // the erase and pencil events.
  CreateLevelEvent("g_toolbar_undo", model, gameType)
      .AddParam("g_count", model.Data().Analytics->Undos)
      .Send();
}

void ToolbarAnalytics::SendToolbarErase(const BoardModel& model, base::GameType gameType) {
  CreateLevelEvent("g_toolbar_erase", model, gameType)
      .AddParam("g_count", model.Data().Analytics->Erases)
      .Send();
}

void ToolbarAnalytics::SendToolbarPencil(const BoardModel& model, base::GameType gameType, bool isOn) {
  const LevelAnalyticsData& counters = *model.Data().Analytics;
  // Switching on and switching off are counted separately, so `isOn` has to select both the id and
  // the counter. After three times on and two times off, the last events carry 3 and 2, not a
  // total of 5.
  CreateLevelEvent(isOn ? "g_toolbar_pencilOn" : "g_toolbar_pencilOff", model, gameType)
      .AddParam("g_count", isOn ? counters.PencilOnCount : counters.PencilOffCount)
      .Send();
}

// Unlike the other toolbar events, this one gets its count from the caller and doesn't read the
// model's counters.
void ToolbarAnalytics::SendToolbarFastModeEvent(const BoardModel& model, base::GameType gameType,
                                                int switchCount) {
  VardimontAnalytics::Create("g_toolbar_fast_mode")
      .AddParam("g_count", switchCount)
      .AddParam("levelId", model.Config().LevelId)
      .AddParam("difficulty", platform::GetDifficultyWithPrefix(gameType, model.Config().Difficulty))
      .Send();
}

}  // namespace game
