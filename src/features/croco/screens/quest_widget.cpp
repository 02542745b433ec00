/*
 * Shows the quest on the win screen in one of three states, active, paused or completed, with a
 * bar and a level count. UpdateState() draws the state and, if a new result is waiting, leaves the
 * bar at the previous progress for LaunchAnimation() to move. Show() and Hide() frame the time in
 * which the timer and the quest's signals are followed. A quest that ends during that time
 * switches the node off and takes the same path as Hide().
 */
#include "features/croco/screens/quest_widget.h"

#include "engine/motion/animate.h"
#include "engine/text/text.h"
#include "features/croco/quest_event.h"
#include "ui/controls/vard_button.h"

namespace croco {

using WidgetState = CrocoQuestWinScreenWidgetState;

namespace {
constexpr float WidgetProgressDuration = 0.5f;
constexpr float WidgetBeforeCompletedDelay = 0.7f;
constexpr float WidgetActiveToCompleteDuration = 0.3f;
}  // namespace

void CrocoQuestWinScreenWidget::Describe(engine::Fields& fields) {
  fields("group", _group);
  fields("card", _card);
  fields("button", _button);
  fields("title", _title);
  fields("timer", _timer);
  fields("active", _activeState);
  fields("pause", _pauseState);
  fields("completed", _completedState);
  fields("fill", _fill);
  fields("count", _count);
}

CrocoQuestEvent& CrocoQuestWinScreenWidget::Quest() const {
  return EventAs<CrocoQuestEvent>();
}

void CrocoQuestWinScreenWidget::Initialize(const std::any&) {
  UpdateState();
}

void CrocoQuestWinScreenWidget::UpdateState() {
  const WidgetState state = Quest().Progress().GetWidgetState();
  const CrocoQuestEventData& questData = Quest().Progress().EventData();
  _activeState->node().SetActive(state == WidgetState::Active);
  _pauseState->SetActive(state == WidgetState::Pause);
  _completedState->node().SetActive(state == WidgetState::Completed);
  const char* titleKey = state == WidgetState::Pause ? "um_croco_widget_pause_title" : "um_croco_title";
  _title->SetText(Quest().Assets().OwnText(titleKey));
  // Only the active state animates. If 4 of 10 levels were finished before and 5 are now, the bar
  // starts at 0.4 with the text for 4, and LaunchAnimation() brings both to 5. In the other states
  // the actual progress is drawn at once.
  _hasAnimation = state == WidgetState::Active && questData.ProgressDiff.HasProgressToShowOnWidget;
  const CrocoQuestEventTotalProgressData& shownProgress =
      _hasAnimation ? questData.ProgressPrevious : questData.ProgressActual;
  const std::uint32_t levelsWon = shownProgress.LevelsFinished;
  SetBarProgress(static_cast<float>(levelsWon));
  SetLevelText(levelsWon);
}

void CrocoQuestWinScreenWidget::SetBarProgress(float levelsWon) {
  const auto levelsTotal = static_cast<float>(Quest().Progress().EventData().GameplayData.LevelsTotal);
  // The right anchor is the finished share of the parent's width, so 3 of 12 levels put it at
  // 0.25. The value is a float because LaunchAnimation() also passes positions between two levels.
  _fill->SetAnchors({{0, 0}, {levelsWon / levelsTotal, 1}});
}

void CrocoQuestWinScreenWidget::SetLevelText(std::uint32_t levelsWon) {
  _count->SetText(Quest().GetProgressText("um_croco_widget_levels_mask", levelsWon,
                                          Quest().Progress().EventData().GameplayData.LevelsTotal));
}

void CrocoQuestWinScreenWidget::Subscribe() {
  _clicks.Clear();
  _clicks.Add(_button, [this] { OnButtonClickOpen(); });
}

void CrocoQuestWinScreenWidget::Show() {
  CrocoQuestEvent& quest = Quest();
  // A quest that was retired before the widget appeared is handled like one that ends while it is
  // visible. Nothing is reported or subscribed in that case.
  if (quest.IsRetired()) return OnEventTerminated();
  events::analytics::WidgetShow(quest.Meta(),
                                {{"type", std::string(base::NameOf(quest.Progress().GetWidgetState()))}});
  _timer->OnShow(quest);
  _shownSubscriptions.Clear();
  // The end of the wait changes which state applies, so the nodes, the title and the bar have to
  // be chosen again.
  _shownSubscriptions.Listen(quest.Progress().NextTryTimerFinished, [this] { UpdateState(); });
  _shownSubscriptions.Listen(quest.EventTerminated, [this] { OnEventTerminated(); });
  OnShow.Invoke();
}

void CrocoQuestWinScreenWidget::Hide() {
  _shownSubscriptions.Clear();
  _timer->OnHide();
  // Finishes a running animation, so that it doesn't go on changing the bar and the nodes while
  // the widget is hidden.
  _sequence.Complete();
  OnHide.Invoke();
}

void CrocoQuestWinScreenWidget::OnEventTerminated() {
  node().SetActive(false);
  Hide();
}

void CrocoQuestWinScreenWidget::LaunchAnimation(ui::Action onComplete) {
  CrocoQuestEventProgressController& progress = Quest().Progress();
  // Both level counts are copied now, because the tween and its callback run later, when the
  // quest's data may have changed.
  const auto previousLevels = static_cast<float>(progress.EventData().ProgressPrevious.LevelsFinished);
  const std::uint32_t currentLevels = progress.EventData().ProgressActual.LevelsFinished;
  _hasAnimation = false;
  // Ends an earlier run before its handle is replaced, so two sequences never move the bar at the
  // same time.
  _sequence.Complete();
  _sequence = engine::MakeSequence(*this);
  engine::Tween growBar =
      engine::Animate(*this, previousLevels, static_cast<float>(currentLevels), WidgetProgressDuration,
                      [this](float shownLevels) { SetBarProgress(shownLevels); });
  // The bar grows smoothly, but the text changes in one step after the bar has arrived.
  _sequence.Append(growBar.SetEase(engine::Ease::InOutSine)).AppendCallback([this, currentLevels] {
    SetLevelText(currentLevels);
  });
  // The completed part is appended to the same sequence, so `onComplete` is called after the
  // cross-fade too, not just after the bar.
  if (progress.GetWidgetState() == WidgetState::Active && progress.IsComplete()) AppendCompletedAnimation();
  _sequence.OnComplete(std::move(onComplete));
  // Set at launch and not at the end, so a widget that is hidden halfway doesn't offer the same
  // animation again.
  progress.SetProgressShownOnWidget();
}

void CrocoQuestWinScreenWidget::AppendCompletedAnimation() {
  constexpr auto Ease = engine::Ease::OutBack;
  // The completed node is switched on before its fade starts, and the active one is switched off
  // only after both fades, so neither disappears abruptly. Join() runs the two fades together.
  // With 0.5 for the bar and a wait of 0.7, they start at 1.2 and end at 1.5.
  _sequence.AppendInterval(WidgetBeforeCompletedDelay)
      .AppendCallback([this] { _completedState->node().SetActive(true); })
      .Append(engine::FadeTo(*_activeState, 0, WidgetActiveToCompleteDuration).SetEase(Ease))
      .Join(engine::FadeTo(*_completedState, 1, WidgetActiveToCompleteDuration).From(0).SetEase(Ease))
      .AppendCallback([this] { _activeState->node().SetActive(false); });
}

void CrocoQuestWinScreenWidget::OnButtonClickOpen() {
  // Holds the quest for the whole handler, because opening another window may take this widget
  // away.
  const auto quest = Quest().Shared<CrocoQuestEvent>();
  events::analytics::WidgetAction(quest->Meta(), events::WidgetActionType::open);
  quest->Onboarding().WidgetClick();
  constexpr bool isFromWinScreen = true;
  // If the event screen is refused, for example because the quest is lost, the player goes to the
  // start screen, so the click always leads somewhere.
  if (!quest->Ui().TryOpenEventScreen(events::OpenPlacement::g_event_winscreen, isFromWinScreen))
    quest->Framework().Ui().OpenStartScreen();
}

}  // namespace croco
