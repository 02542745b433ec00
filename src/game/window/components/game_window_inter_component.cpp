/*
 * Takes an advertisement from the request to the moment the level continues. ShowGameInter()
 * stores the request unless a blocker makes it wait, and the stored request then waits until
 * autocomplete has finished and the window accepts input. Next, the game is locked, the timer
 * frozen and the orientation fixed, and the advertisement is shown, with an announcement before it
 * if the request is animated. ContinueLevel() releases the locks. OnGameInter reports true when a
 * request is stored, and false when the level continues or a waiting request is dropped during it.
 */
#include "game/window/components/game_window_inter_component.h"

#include "core/services/project_context.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "ui/device/device_orientations_manager.h"

namespace game {

using core::ProjectContext;

namespace {
ui::DeviceOrientationsManager& GetOrientationsManager() {
  return ProjectContext::Get<ui::DeviceOrientationsManager>();
}
}  // namespace

GameWindowInterComponent::GameWindowInterComponent(GameWindowModel& window)
    : GameWindowComponentBase(window), _interController(ProjectContext::GetInstance<IGameInterController>()) {
  // A request that a blocker held back returns here and is shown without an announcement. The
  // subscription belongs to the component, not to a level, so it can fire when no level is
  // running.
  _unblockedSubscription = _blockers.UnBlocked.Subscribe([this](GameInterTriggerType trigger) {
    constexpr bool IsAnimated = false;
    if (Level()) ShowGameInter(trigger, IsAnimated);
  });
}

// If the component is destroyed during an advertisement, its WhileAlive() callbacks no longer
// reach ContinueLevel(), so the orientation lock must be released here.
GameWindowInterComponent::~GameWindowInterComponent() {
  if (auto* orientations = ProjectContext::GetInstance<ui::DeviceOrientationsManager>())
    orientations->RemoveLockOrientation(this);
}

void GameWindowInterComponent::OnInitialize() {
  Listen(View().BadgeRepositioned, [this] {
    if (_adAnnouncement) _adAnnouncement->RepositionBadge(View().GameArea().WorldPosition());
  });
  // If another advertisement has been shown in the meantime, drop the one that is waiting.
  Listen(ProjectContext::Get<platform::AdsSudokuManager>().InterstitialStateChanged,
         [this](platform::AdState state) {
           // An advertisement of this component has left `_pendingInterstitial` before it is
           // shown, so its own closing drops only a request that came in later.
           if (state != platform::AdState::closed || !_pendingInterstitial) return;
           _pendingInterstitial.reset();
           NotifyInterruptionEnded();
         });
}

bool GameWindowInterComponent::IsInterstitialReady(GameInterTriggerType trigger,
                                                   base::LevelDifficulty difficulty,
                                                   int countEmptyCells) const {
  return _interController && _interController->IsInterstitialReady(trigger, difficulty, countEmptyCells);
}

namespace {
// Returns true if all copies of the selected digit are on the board, but other digits are still missing.
bool IsSelectedDigitCompleteBeforeOthers(const BoardModel& board) {
  std::vector<int> completeDigits;
  board.GetUsedNumbers(completeDigits);
  const int selectedDigit = board.Cells().GetCell(board.Data().SelectedCellPosition);
  const bool isDigitComplete = std::ranges::find(completeDigits, selectedDigit) != completeDigits.end();
  // With a MaxNumber of 9, a selected 7 and the complete digits 2 and 7, the result is true. Once
  // all nine are complete, 9 >= 9 makes it false.
  const bool areAllDigitsComplete = static_cast<int>(completeDigits.size()) >= board.Config().MaxNumber;
  return isDigitComplete && !areAllDigitsComplete;
}
}  // namespace

bool GameWindowInterComponent::NeedToShowGameInter(GameInterTriggerType trigger, bool isHint) const {
  const bool isLevelOver = Window().WonGame || Window().LostGame;
  if (!_interController || isHint || isLevelOver) return false;
  if (!IsSelectedDigitCompleteBeforeOthers(Board())) return false;
  return IsInterstitialReady(trigger, Board().Config().Difficulty, Board().Cells().CountEmptyCells());
}

void GameWindowInterComponent::ShowGameInter(GameInterTriggerType trigger, bool isAnimated) {
  if (!_interController || Window().WonGame) return;
  const bool mustWait = _blockers.TrySubscribeToBlocker(trigger);
  // Nothing is stored or reported yet, because the blocker's signal calls this method again.
  if (mustWait) return;
  NotifyInterruptionStarted();
  // Replaces a request that is still waiting, so at most one is pending.
  _pendingInterstitial = {
      .Trigger = trigger, .Difficulty = Board().Config().Difficulty, .IsAnimated = isAnimated};
  ShowPendingInter();
}

void GameWindowInterComponent::ShowPendingInter() {
  if (!_pendingInterstitial || !Level()) return;
  // While autocomplete is filling cells, wait until it has finished.
  constexpr bool IsAutocompleteRunning = false;
  // Autocomplete may end after this component has been destroyed, hence WhileAlive().
  const auto beginInterstitial = WhileAlive([this] { BeginPendingInterstitial(); });
  Board().AddConditionedBoardStateListener(BoardState::AutocompleteAnimation, IsAutocompleteRunning,
                                           beginInterstitial);
}

void GameWindowInterComponent::BeginPendingInterstitial() {
  // Without input, for example behind a popup, the request stays stored for the next
  // ShowPendingInter(). Several listeners may have been added for one request; the first to get
  // past this check empties it, and the others return.
  if (!_pendingInterstitial || !AcceptsInput()) return;
  const Interstitial interstitial = *_pendingInterstitial;
  _pendingInterstitial.reset();
  // After a win, skip this advertisement, because another one follows the level.
  if (Window().WonGame)
    NotifyInterruptionEnded();
  else
    BeginInterstitial(interstitial);
}

void GameWindowInterComponent::BeginInterstitial(const Interstitial& interstitial) {
  constexpr bool IsLocked = true;
  LockGame(IsLocked);
  SetTimerFrozen(Board(), TimerFreezeFactors::AdsShown, true);
  GetOrientationsManager().LockOrientation(this);
  if (!interstitial.IsAnimated) return ShowInterstitial(interstitial);
  // The announcement is reused, but Setup() runs each time because the callback holds a copy of
  // the current request.
  if (!_adAnnouncement) _adAnnouncement = &_interController->GetInterAnimation(View().node());
  _adAnnouncement->Setup(
      {.OnInAnimationComplete = WhileAlive([this, interstitial] { ShowInterstitial(interstitial); }),
       .OnOutAnimationComplete = WhileAlive([this] { ContinueLevel(); })},
      View().CanvasMainUi(), View().CanvasGameArea(), View().GameArea().WorldPosition());
  _adAnnouncement->Play();
}

void GameWindowInterComponent::ShowInterstitial(const Interstitial& interstitial) {
  const auto onComplete = [this, isAnimated = interstitial.IsAnimated] {
    const bool isMenuLoading = Window().ForceQuited;
    // After PlayBack(), the announcement's second callback calls ContinueLevel(), so both branches
    // lead there. If the menu is loading, the animation is skipped.
    if (isAnimated && !isMenuLoading)
      _adAnnouncement->PlayBack();
    else
      ContinueLevel();
  };
  _interController->ShowInter(interstitial.Trigger, interstitial.Difficulty, WhileAlive(onComplete));
}

void GameWindowInterComponent::ContinueLevel() {
  // Release the orientation before the check below, because this is needed even if the level is
  // gone or the menu is loading.
  GetOrientationsManager().RemoveLockOrientation(this);
  const bool isMenuLoading = Window().ForceQuited;
  if (isMenuLoading || !Level()) return;
  NotifyInterruptionEnded();
  constexpr bool IsLocked = false;
  LockGame(IsLocked);
  SetTimerFrozen(Board(), TimerFreezeFactors::AdsShown, false);
  // The callback may set another one, so remove it before calling it.
  const std::function<void()> onLevelContinued = std::move(OnGameInterOutAnimationComplete);
  // A moved-from std::function has an unspecified value, so it must be emptied explicitly.
  OnGameInterOutAnimationComplete = nullptr;
  if (onLevelContinued) onLevelContinued();
}

}  // namespace game
