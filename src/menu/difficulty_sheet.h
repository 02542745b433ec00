// The sheet on which the player chooses a difficulty and starts a new level. To open it, see
// game/flow/start/difficulty_sheet.h.
#pragma once

#include "base/terms/window_ids.h"
#include "game/flow/hooks/window_records.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "menu/difficulty_sheet_view.h"
#include "ui/windows/window_controller.h"

namespace game {
class ILevelProvider;
class StartLevelController;
}  // namespace game

namespace menu {

class SelectDifficultyWindowController final : public ui::AbstractWindowController<SelectLevelWindowView>,
                                               public ui::IOpen<game::SelectDifficultyWindowSettings> {
 public:
  SelectDifficultyWindowController();

  std::string ScreenId() const override { return std::string(base::WindowsId::SelectDifficultyWindow); }
  void Open(game::SelectDifficultyWindowSettings settings) override;
  bool OnBackKey() override {
    OnCancel();
    return true;
  }

 protected:
  void OnSubscribe() override;

 private:
  void OnDifficulty(base::LevelDifficulty difficulty);
  void OnRestart();
  void OnCancel();
  void OnOpenMathPuzzle();

  void StartLevel(std::function<game::CrossSceneData()> chooseLevel);
  // Records the saved level as lost, because the new level replaces it.
  void SetLoseLastUncompletedGame() const;
  std::string GetFrom() const;
  bool IsAfterWin() const;

  game::StartLevelController& _levelStarter;
  game::ILevelProvider& _levels;
  const game::CrossSceneData& _lastLevel;  // the saved level, or the one that the player has just won or lost
  game::SelectDifficultyWindowSettings _settings;
};

}  // namespace menu
