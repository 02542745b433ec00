// The window in which a level is played. It loads the board, which is a separate scene:
//
//   Open → the board is loaded → Initialize → the fade ends (`GlobalFade`)
//   → a start message, or the timer starts → won, lost or left → Uninitialize
//
// GameWindowComponents handles what happens during a level, such as pauses and advertisements. GameWindowView
// is what the player sees.
#pragma once

#include "base/scope.h"
#include "base/terms/global_signals.h"
#include "core/saves/data_provider.h"
#include "game/core/board/i_game_window.h"
#include "game/flow/end/game_end_controller.h"
#include "game/screen/board/i_board_window.h"
#include "game/screen/input/board_buttons_panel.h"
#include "game/window/components/game_window_components.h"

namespace game {

class FastModeController;
class FastModeHelper;
class GameManager;
class GameTypeController;
class HintsData;
class IBestScoresController;
class IDifficultyProgressController;
class SleepController;

class GameWindowController final : public ui::AbstractWindowController<GameWindowView>,
                                   public ui::IOpen<GameWindowSettings>,
                                   public IGameWindow,
                                   public IBoardWindow,
                                   public IWinAnimation {
 public:
  struct Services {
    base::GlobalSignals& Signals;
    core::IDataProvider& Data;
    GameTypeController& GameTypes;
    SleepController& Sleep;
    FastModeHelper& FastHelper;
    FastModeController& FastMode;
    HintsData& Hints;
    // The following services are null if their features are turned off.
    const IBestScoresController* BestScores;
    const IDifficultyProgressController* DifficultyProgress;

    static Services FromContainer();
  };
  explicit GameWindowController(Services services = Services::FromContainer()) : _services(services) {}

  std::string ScreenId() const override;
  void Open(GameWindowSettings settings) override;
  bool OnBackKey() override;
  // Returns true while an advertisement interrupts the level or is about to.
  bool PlayGameInterAnimation() { return _parts && _parts->Input.Model().PlayGameInter; }

  // --- called by the board
  void ShowInfoMessage(CellPosition cell, bool isUnchangeable, ReasonType reason) override;
  void ShowAutocompleteStreak(int cells, std::function<void()> onComplete) override;
  void UpdateAutocompleteInteractions() override;
  const engine::Node& GameArea() const override { return View().GameArea(); }
  ui::ZoomablePan* ZoomablePan() override { return View().ZoomablePan(); }
  InteractionProvider& GameAreaInteractionProvider() override { return View().GameAreaInteractionProvider(); }

  // --- for features
  base::Signal<LevelController&> LevelControllerUpdated;  // a level has started
  InputController& Input() { return _parts->Input; }
  bool CanShowTooltip() const { return View().Tooltips().CanShowTooltip(); }
  void ShowFastModeTooltip();

  // --- for the end of the level
  void PlayOpenWinScreenAnimation(std::function<void()> onDone) override {
    View().OnShowWinAnimation(onDone);
  }

 protected:
  void OnInit() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void OnUnload() override;

 private:
  void BindToScene(core::ContextBase& services);
  void LoadBoard();
  void OnLevelLoaded(LevelController& level);
  void Initialize(LevelController& level);
  void ConnectLevel(LevelController& level);
  void Uninitialize();
  void CloseBoard();
  void ShowDifficultyStreak();

  void SubscribeButtons();
  void OnHintPressed(bool hasHints);
  void OfferMoreHints();
  void OnRewardedDone();
  void OnBackButtonClick();
  void OnThemeButtonClick();
  void OnLoadMenu();
  base::LevelSignalData CreateSignalData() const;
  base::GameType GameType() const { return GameTypeOf(_parts->Model.Settings.LevelMetaInfo.get()); }

  // Created together with the view.
  struct Parts {
    Parts(GameWindowController& window, GameWindowView& view);
    InGameBarController Bar;
    InputController Input;
    GameWindowModel Model;
    GameWindowComponents Components;
    BoardButtonsPanel Buttons;
  };
  Services _services;
  std::optional<Parts> _parts;
  GameManager* _gameManager = nullptr;  // belongs to the scene, which outlives this window
  bool _firstSubscribe = true;
  base::Scope _levelScope;
  base::Scope _windowScope;
};

}  // namespace game
