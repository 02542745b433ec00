// The croco quest's event screen. It animates the player's latest result, but only once.
#pragma once

#include "features/croco/screens/debug_panel.h"
#include "features/croco/screens/opening.h"
#include "features/croco/screens/progress_panel.h"
#include "features/croco/screens/scene/scroll_content.h"
#include "ui/windows/window_view_controller.h"

namespace croco {

struct CrocoQuestEventScreenSettings {
  std::shared_ptr<CrocoQuestEvent> Ev;
  std::string Placement;
  bool IsFromWinScreen = false;
  // If true, the screen only plays the animation of the latest result, closes itself, and then calls
  // `PreWinScreenCallback`.
  bool IsPreWinScreen = false;
  Action PreWinScreenCallback;
  bool WithFade = true;
  bool HasDebugPanel = false;
};

class CrocoQuestEventScreenVc final : public ui::AbstractWindowViewController,
                                      public ui::IOpen<CrocoQuestEventScreenSettings> {
 public:
  // Fields, in addition to those of the base class: back, info, play, panel, scene, fader, opening,
  // debugPlace, and notBeforeWin (nodes to hide if IsPreWinScreen is true).
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override { return ScreenIds::Event; }
  void Open(CrocoQuestEventScreenSettings settings) override;
  void Hide(bool beforePopup, bool playAnimation, Action onComplete) override;
  bool OnBackKey() override;

 private:
  void ShowLogic(Action onComplete) override;
  void HideLogic(Action onComplete) override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;
  void OnUnload() override;

  void FillScreen();
  void UpdatePlayButtonText();
  void ShowProgress();
  engine::Routine ShowTutorialAndResult(CrocoQuestEventData questData);
  engine::Routine ShowFirstTutorial();
  engine::Routine AnimateResult(CrocoQuestEventData questData);
  void OnAnimationsDone(bool hasPlayerFailed);
  void SubscribeButtons();
  void OnBack();
  void StopScreen();

  base::Ref<ui::VardButton> _backButton;
  base::Ref<ui::VardButton> _infoButton;
  base::Ref<ui::VardButton> _playButton;
  std::vector<base::Ref<engine::Node>> _disabledForPreWinScreen;
  base::Ref<CrocoQuestEventScreenProgressPanel> _progressPanel;
  base::Ref<CrocoQuestEventScreenScrollContent> _scrollContent;
  base::Ref<CrocoQuestEventScreenFader> _fader;
  base::Ref<CrocoQuestEventScreenOpenAnimator> _openAnimator;
  base::Ref<engine::Node> _debugPanelParent;

  CrocoQuestEventScreenSettings _settings;
  base::Ref<CrocoQuestEventScreenDebug> _debug;
  bool _isWaitTutorial = false;
  bool _isPreWinScreenWait = false;
  engine::RoutineHandle _resultRoutine;
  engine::RoutineHandle _rotationRoutine;
  ui::Clicks _clicks;
};

}  // namespace croco
