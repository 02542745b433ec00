/*
 * Runs the start of a level as a chain of steps. ShowLevel() first tries a PreGame tutorial.
 * Without one, it hides the fade, and OnCompleteHide() then tries InGame tutorials before it hands
 * over to the popup controller. After a PreGame tutorial, the level fades in behind it, and
 * ActivateGameScreen() starts the timer without a start message.
 */
#include "game/window/components/game_window_tutorial_component.h"

#include "base/terms/window_ids.h"
#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "ui/transitions/global_fade.h"

namespace game {

namespace {
// The time in seconds between opening the tutorial and fading in the level behind it.
constexpr float FadeDelayAfterTutorial = 0.3f;
}  // namespace

GameWindowTutorialComponent::GameWindowTutorialComponent(GameWindowModel& window,
                                                         GameWindowPopupController& popups)
    : GameWindowComponentBase(window),
      _popups(popups),
      _tutorials(core::ProjectContext::GetInstance<IGameTutorials>()) {}

void GameWindowTutorialComponent::ShowLevel() {
  const ILevelMetaInfo* info = Window().Settings.LevelMetaInfo.get();
  // The order of the conditions matters: `info` is read only for live event levels, so it may be
  // null for others.
  const bool isTimedEventLevel = GameType() == base::GameType::EventsLimited && info->Limited;
  const auto onTutorialComplete = [this, isTimedEventLevel] {
    // For other levels, nothing is left to do here, because ShowLevelBehindTutorial() already
    // activates the level.
    if (isTimedEventLevel) OnCompleteHide();
  };
  const bool isTutorialShown = TryShowTutorial(TutorialShowType::PreGame, onTutorialComplete);
  if (isTutorialShown)
    ShowLevelBehindTutorial();
  else
    ui::GlobalFade::Instance()->Hide(WhileAlive([this] { OnCompleteHide(); }));
}

bool GameWindowTutorialComponent::IsBannerShowBlocked() const {
  return _tutorials && !_tutorials->IsTutorialComplete(Window().Settings.LevelConfig.Mode, GameType());
}

bool GameWindowTutorialComponent::TryShowTutorial(TutorialShowType type, std::function<void()> onComplete) {
  if (!_tutorials) return false;
  const TutorialData tutorial{.GameMode = Window().Settings.LevelConfig.Mode,
                              .ScreenId = std::string(base::WindowsId::GameWindow),
                              .OnComplete = WhileAlive(std::move(onComplete)),
                              .WindowsManager = &Window().Windows};
  return _tutorials->TryShowTutorial(tutorial, GameType(), type);
}

void GameWindowTutorialComponent::ShowLevelBehindTutorial() {
  const auto activate = WhileAlive([this] { ActivateGameScreen(); });
  // Only `activate` depends on this component. If the window closes during the delay, the fade is
  // still hidden, but the level isn't activated.
  const auto showLevel = [activate] { ui::GlobalFade::Instance()->Hide(activate); };
  core::InvokeAction(showLevel, FadeDelayAfterTutorial, core::RealTime::Yes);
}

// Called when the fade that covers the level has been hidden.
void GameWindowTutorialComponent::OnCompleteHide() {
  if (!Level()) return;
  // Comes back here after each tutorial, so several can follow one another. The chain ends when
  // none is shown.
  const bool isTutorialShown = TryShowTutorial(TutorialShowType::InGame, [this] { OnCompleteHide(); });
  if (!isTutorialShown) _popups.OnCompleteHide();
}

// Does the same as GameWindowPopupController::OnCompleteHide() for a level without a message,
// except that OnPopupClose isn't raised.
void GameWindowTutorialComponent::ActivateGameScreen() {
  Window().IsEscButtonActive = true;
  _popups.OnStartMessageClosed();
}

}  // namespace game
