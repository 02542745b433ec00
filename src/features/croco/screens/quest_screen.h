// The quest's screen. A result that it has not shown yet is played once: the flock jumps on, those who are
// out fall into the water, and after the last level the chest opens.
#pragma once

#include "features/croco/screens/scene/scroll_content.h"
#include "features/croco/screens/screen_pieces.h"
#include "ui/windows/window_view_controller.h"

namespace croco {

struct CrocoQuestEventScreenSettings {
  std::shared_ptr<CrocoQuestEvent> Ev;
  std::string Placement;
  bool IsFromWinScreen = false;
  bool IsPreWinScreen = false;  // it only plays the result, closes itself, and then calls back
  Action PreWinScreenCallback;
  bool WithFade = true;
  bool HasDebugPanel = false;
};

class CrocoQuestEventScreenVc final : public ui::AbstractWindowViewController,
                                      public ui::IOpen<CrocoQuestEventScreenSettings> {
 public:
  // And: back, info, play, notBeforeWin (list), panel, scene, fader, opening, debugPlace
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

  void ShowProgress();
  engine::Routine Perform(CrocoQuestEventData shown);
  engine::Routine ShowFirstTutorial();
  engine::Routine Replay(CrocoQuestEventData shown);
  void OnAnimationsDone(bool hasPlayerFailed);
  Action MarkDone();  // for a callback, which `Done` then waits for
  engine::Wait Done();
  void OnBack();
  void Leave();

  base::Ref<ui::VardButton> _backButton;
  base::Ref<ui::VardButton> _infoButton;
  base::Ref<ui::VardButton> _playButton;
  std::vector<base::Ref<engine::Node>> _disabledForPreWinScreen;
  base::Ref<CrocoQuestEventScreenProgressPanel> _progressPanel;
  base::Ref<CrocoQuestEventScreenScrollContent> _scrollContent;
  base::Ref<CrocoQuestEventScreenFader> _fader;
  base::Ref<CrocoQuestEventScreenOpenAnimator> _openAnimator;
  base::Ref<engine::Node> _placeForDebug;

  CrocoQuestEventScreenSettings _settings;
  base::Ref<CrocoQuestEventScreenDebug> _debug;
  bool _isWaitTutorial = false;
  bool _isPreWinScreenWait = false;
  bool _isDone = false;
  engine::RoutineHandle _performance;
  engine::RoutineHandle _rotation;
  ui::Clicks _clicks;
};

}  // namespace croco
