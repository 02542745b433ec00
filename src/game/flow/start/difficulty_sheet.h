// Creates the default settings for the sheet on which the player chooses a difficulty.
#pragma once

#include "core/services/project_context.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/hooks/window_records.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "ui/windows/windows_by_record.h"

namespace game {

inline SelectDifficultyWindowSettings MakeDifficultySheet(base::GameMode mode, std::string startedFrom = {}) {
  SelectDifficultyWindowSettings sheet;
  sheet.GameMode = mode;
  sheet.AdsInterstitialPlacement = platform::AdsPlacements::GameStartInterstitial;
  if (const auto* progress = core::ProjectContext::GetInstance<IUserProgressManager>())
    sheet.DifficultiesExperience = progress->GetDifficultiesExperience();
  sheet.StartedFrom = std::move(startedFrom);
  return sheet;
}

}  // namespace game
