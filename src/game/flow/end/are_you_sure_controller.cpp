/*
 * Reads the switch for the confirmation once and excludes the kinds of level that never ask for
 * it.
 */
#include "game/flow/end/are_you_sure_controller.h"

#include "core/reports/config_errors.h"
#include "core/settings/config_controller.h"
#include "game/flow/kinds/level_meta_infos.h"

namespace game {

AreYouSureController::AreYouSureController(const core::IConfigController& config) {
  constexpr std::string_view Key = "enabled_areusure";
  // A missing key counts as 0, which means off. Only 1 turns the confirmation on.
  const int value = config.TryGetValue<int>(Key).value_or(0);
  Enabled = value == 1;
  if (value < 0) core::ReportConfigError(Key);
}

bool AreYouSureController::IsSupported(const GameOverSettings& settings) {
  const ILevelMetaInfo* info = settings.LevelMetaInfo.get();
  return GameTypeOf(info) != base::GameType::SudokuOfTheDay && !IsCrocoQuest(info);
}

}  // namespace game
