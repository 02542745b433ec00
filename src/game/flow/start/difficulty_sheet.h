// What the difficulty sheet is opened with by everybody who offers another level.
#pragma once

#include "core/services/project_context.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/hooks/window_records.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "ui/windows/windows_by_record.h"

namespace game {

// `startedFrom`: the screen that the level chosen there counts as started from; empty: as it is.
inline SelectDifficultyWindowSettings MakeDifficultySheet(base::GameMode mode, std::string startedFrom = {}) {
  SelectDifficultyWindowSettings sheet;
  sheet.GameMode = mode;
  sheet.AdsInterstitialPlacement = platform::AdsPlacements::GameStartInterstitial;
  if (const auto* progress = core::ProjectContext::GetInstance<IUserProgressManager>())
    sheet.DifficultiesExperience = progress->GetDifficultiesExperience();
  if (startedFrom.empty()) return sheet;
  const auto remember = [startedFrom = std::move(startedFrom)] {
    core::ProjectContext::Get<CrossSceneData>().StartingGameWindowId = startedFrom;
  };
  sheet.OnRestart = remember;
  sheet.OnNewGame = [remember](base::LevelDifficulty) { remember(); };
  return sheet;
}

}  // namespace game
