/*
 * Follows one player through a holiday event, from the first level to the final popup. A won level
 * arrives through EventLevelCompleted() or from the controller, and both ways lead to
 * LevelCompleted(), which moves to the next level or calls WinEvent() after the last. The win is a
 * saved flag, and the widget, the popups and the finish reason are derived from it. Levels count
 * only once _areLevelsCounted is set, which happens when the event becomes active or gets a fresh
 * balance.
 */
#include "features/holiday/preparation_event.h"

#include <algorithm>

#include "features/holiday/preparation_controller.h"

namespace holiday {

using events::ChainState;
using Flags = PreparationEventFlags;
namespace analytics = events::analytics;

PreparationEvent::PreparationEvent(EventPreparationController& controller,
                                   const events::MasterConfigEvent& config)
    : ChainEventOf(controller, config), _controller(controller) {}

bool PreparationEvent::HasFlag(PreparationEventFlags flag) const {
  return (Data().AdditionalFlags & static_cast<std::uint64_t>(flag)) != 0;
}

void PreparationEvent::SetFlag(PreparationEventFlags flag, bool isSet) {
  // This check is essential, because the XOR below toggles the bit. With flags 01, setting 10
  // gives 11; setting it again without the check would give 01. It also avoids a needless save.
  if (HasFlag(flag) == isSet) return;
  Data().AdditionalFlags ^= static_cast<std::uint64_t>(flag);
  Save();
}

// --- progress

void PreparationEvent::SetCurrentLevel(int index, float progress) {
  // The namespace is needed, since the member function hides the free function of the same name.
  holiday::SetCurrentLevel(Data(), SegmentBalance(), index, progress);
  Save();
}

void PreparationEvent::SetLastAwardedLevel(int index) {
  holiday::SetLastAwardedLevel(Data(), SegmentBalance(), index);
  Save();
}

void PreparationEvent::DetermineUnknownLevels() {
  // Saves only if an index was really found.
  if (HasBalance() && DetermineUnknownIndexes(Data(), *SegmentBalance())) Save();
}

// --- levels

std::uint32_t PreparationEvent::Stage() const {
  // Stages are numbered from 1 for analytics, so the stage with index 2 is reported as 3. Without
  // a balance or without stages, the result is 1.
  const RewardInfo* stage =
      HasBalance() ? SegmentBalance()->GetRewardInfoByLevelIndex(CurrentLevelIndex()) : nullptr;
  return stage ? static_cast<std::uint32_t>(stage->Index + 1) : 1;
}

void PreparationEvent::OnStateEntered() {
  DetermineUnknownLevels();
  // Only ever switches counting on. A level that was begun while the event was active thus still
  // counts if it is won after the end.
  _areLevelsCounted |= State() == ChainState::Active;
}

void PreparationEvent::RequestLevel(engine::Node& playButton) {
  // Any level will do in this mode, so the request names no level id or number.
  if (IsLevelsModeActive(LevelsMode::AnyLevel))
    return RequestLevelStart({.Segment = Segment(), .UseAnyLevel = true, .PlayButton = playButton});
  const bool usesListedLevels = IsLevelsModeActive(LevelsMode::Default);
  const int index = CurrentLevelIndex();
  // The level stays null, and nothing is requested, if levels don't count at the moment. Otherwise
  // the index is turned into a number from 1, so index 4 is requested as level 5.
  const LevelBalance* level = usesListedLevels ? SegmentBalance()->FindLevel(index) : nullptr;
  if (!level) return;
  RequestLevelStart({.Segment = Segment(),
                     .LevelNum = static_cast<std::uint32_t>(index + 1),
                     .LevelId = level->LevelId,
                     .Difficulty = level->Difficulty,
                     .Progress = Data().CurrentLevelProgress,
                     .PlayButton = playButton});
}

void PreparationEvent::EventLevelStarted(const events::EventPlayRequest& level) {
  // In the AnyLevel mode, the controller informs the onboarding through AnyLevelStarted().
  if (!IsLevelsModeActive(LevelsMode::Default)) return;
  analytics::LevelStart(level, Meta(), Stage());
  Onboarding().LevelStarted();
}

void PreparationEvent::EventLevelProgressChanged(const events::EventPlayRequest&, float progress) {
  // The index is written back unchanged; only the progress within the level is new.
  if (IsLevelsModeActive(LevelsMode::Default)) SetCurrentLevel(CurrentLevelIndex(), progress);
}

void PreparationEvent::EventLevelCompleted(const events::EventPlayRequest& level, std::uint32_t seconds,
                                           const events::NamedAmounts& boosters) {
  // Must come before LevelCompleted(), which may move the player into the next stage. If the level
  // ends stage 1, Stage() would already return 2 afterwards. The analytics are sent even if the
  // level doesn't count.
  analytics::LevelFinish(level, Meta(), Stage(), boosters, seconds);
  if (IsLevelsModeActive(LevelsMode::Default)) LevelCompleted();
}

void PreparationEvent::EventLevelLose(const events::EventPlayRequest& level, std::uint32_t seconds) {
  analytics::LevelLose(level, Meta(), Stage(), seconds);
}

void PreparationEvent::LevelCompleted() {
  const int index = CurrentLevelIndex();
  const LevelBalance* level = HasBalance() ? SegmentBalance()->FindLevel(index) : nullptr;
  if (!level) return;
  Onboarding().LevelFinished();
  SetFlag(Flags::NeedWidgetAnimation);
  // Only a level that changes the scene ends a stage. This is sent before the current level moves
  // on, so Stage() is still the stage that was just finished.
  if (level->HasReward())
    analytics::StageFinish(Meta(), Stage(), SecondsFromStart(), {{"level_num", index + 1}});
  // With 10 levels, winning index 9 ends the event. The index isn't advanced then, so it stays on
  // a valid level.
  const bool isLastLevel = index + 1 >= SegmentBalance()->LevelsCount();
  if (isLastLevel)
    WinEvent();
  else
    SetCurrentLevel(index + 1);
}

// Claims the awards before saving the win, so that they aren't lost if the game is killed in between.
void PreparationEvent::WinEvent() {
  // Taken before the flag and the state change, so that the analytics below describe the event at
  // the moment of the win.
  const events::AnalyticsEventMeta meta = Meta();
  const std::uint32_t seconds = SecondsFromStart();
  for (const auto& award : Config().Awards) ClaimAward(award.AwardId);
  SetFlag(Flags::IsWin);
  // A level may be won after the event has finished. The win is then recorded in the flag alone,
  // and the state stays Finished.
  if (State() != ChainState::Finished) SetState(ChainState::Completed);
  for (const auto& award : Config().Awards) analytics::RewardClaim(meta, seconds, award.AwardId, {});
}

std::optional<events::EventPlayInfo> PreparationEvent::GetEventInfo() {
  // The event is offered for play only while it is active and both its levels and its banner data
  // are known. The current level is included in AvailableLevels: with 10 levels and index 3, 7 are
  // left.
  if (State() != ChainState::Active || !HasBalance() || !_packs.GetBannerData()) return std::nullopt;
  return events::EventPlayInfo{
      .EventTypeId = EventType(),
      .EventId = EventId(),
      .FinishDateUnixSec = FinishDate(),
      .AvailableLevels = static_cast<std::uint32_t>(SegmentBalance()->LevelsCount() - CurrentLevelIndex()),
      .IsAnyLevels = Balance()->Mode == LevelsMode::AnyLevel};
}

// --- banner, widget and title

bool PreparationEvent::CanShowBanner() const {
  if (IsSuspended() || IsAutoFinishedByTime() || HasFlag(Flags::IsBannerHidden)) return false;
  // After the end, the banner stays only if it was shown before and its resources are already
  // downloaded.
  if (State() == ChainState::Finished)
    return Data().IsBannerShown && Packages().IsPackageDownloaded(events::EventPackageType::Resources);
  return State() == ChainState::Active || State() == ChainState::Completed;
}

engine::Template PreparationEvent::BannerView() {
  const EventPreparationBannerData* banner = _packs.GetBannerData();
  return banner ? engine::Template(banner->GetBannerPath()) : engine::Template();
}

void PreparationEvent::OnBannerClick() {
  constexpr const char* Placement = "banner";
  _ui.PlayClickSound();
  OpenFromBanner(Placement, [this] { return OpenEventScreen(Placement); });
}

bool PreparationEvent::CanShowWidget() const {
  // Without stages the widget would have no progress to show.
  if (!HasBalance() || SegmentBalance()->RewardsInfo.empty() || IsAutoFinishedByTime()) return false;
  return !Data().IsFinishPopupShown && !HasFlag(Flags::IsWidgetCompleted) &&
         (State() == ChainState::Active || IsWin());
}

std::optional<std::string> PreparationEvent::GetEventTitle() {
  Packages().Load(events::EventPackageType::Resources);
  std::string title = Assets().Text("um_holiday_title");
  // An empty text means that there is no title.
  return title.empty() ? std::nullopt : std::optional(std::move(title));
}

// --- end

bool PreparationEvent::TryShowWinPopup(const events::Action& onPopupClosed) {
  if (!HasBalance() || !IsWin()) return false;
  // The flag is saved when the popup opens, but the event ends when the popup closes. If the game
  // quits in between, the next call reaches the line below and ends the event there. Events that
  // last until their time is up stay.
  if (!Data().IsFinishPopupShown) return OpenFinishPopup(FinishPopupKind::Win, onPopupClosed);
  if (EndsWithWinPopup()) FinishEvent();
  return false;
}

bool PreparationEvent::TryShowLosePopup(const events::Action& onPopupClosed) {
  if (State() != ChainState::Finished) return false;
  // If no popup is due or it can't be opened, the event ends at once without one.
  if (CanShowFinishPopUpByTime() && OpenFinishPopup(FinishPopupKind::Lose, onPopupClosed)) return true;
  FinishEvent();
  return false;
}

bool PreparationEvent::OpenFinishPopup(FinishPopupKind kind, const events::Action& onPopupClosed) {
  const bool endsEvent = kind == FinishPopupKind::Lose || EndsWithWinPopup();
  // The shared pointer keeps the event alive until the popup is closed. The event ends before the
  // caller's callback runs, so the callback already finds it finished.
  const auto onClosed = [self = Shared<PreparationEvent>(), endsEvent, onPopupClosed] {
    if (endsEvent) self->FinishEvent();
    if (onPopupClosed) onPopupClosed();
  };
  const char* placement = events::OpenPlacement::g_startscreen;
  const bool isOpened = kind == FinishPopupKind::Win ? _ui.OpenFinishWinPopup(placement, onClosed)
                                                     : _ui.OpenFinishLosePopup(placement, onClosed);
  // Nothing is saved on failure, so a win popup can be tried again later.
  if (!isOpened) return false;
  SetFinishScreenShown();
  // Hides the banner while the popup is still open, since the event ends as soon as it closes.
  if (endsEvent) SetFlag(Flags::IsBannerHidden);
  return true;
}

void PreparationEvent::SetFinishScreenShown() {
  Data().IsFinishPopupShown = true;
  Save();
}

std::optional<std::string> PreparationEvent::FinishReason() const {
  using Reason = events::EventFinishReason;
  // Being skipped takes precedence over a win.
  if (IsSkipped()) return Reason::skipped;
  return IsWin() ? Reason::win : Reason::time;
}

// --- newer balance

std::string PreparationEvent::FindBalanceUpdateError(const EventBalance& newBalance,
                                                     const SegmentRecord*) const {
  // An empty string accepts the new balance. Different levels are no obstacle, since
  // AdaptProgress() handles them.
  return newBalance.Mode == Balance()->Mode ? "" : "update_error:wrong_mode";
}

// The player's next level keeps its number, even if its id is different now.
void PreparationEvent::AdaptProgress(const SegmentRecord& newSegment) {
  const int awardedLevel = LastAwardedLevelIndex();
  // Progress within the level restarts at 0, because the level at this index may be a different
  // one now.
  holiday::SetCurrentLevel(Data(), &newSegment, CurrentLevelIndex(), 0);
  // -1 means that no level was awarded and must stay so. Otherwise the index is capped: 6 becomes
  // 4 if only 5 levels remain.
  if (awardedLevel >= 0)
    holiday::SetLastAwardedLevel(Data(), &newSegment, std::min(awardedLevel, newSegment.LevelsCount() - 1));
  Save();
}

void PreparationEvent::OnBalanceStored(bool wasMerged) {
  DetermineUnknownLevels();
  // Relies on the order of the ChainState values: each state up to Active qualifies.
  if (!wasMerged && State() <= ChainState::Active) _areLevelsCounted = true;
  const int levelsCount = SegmentBalance()->LevelsCount();
  // Reads the raw index, because CurrentLevelIndex() limits it to the last level and would hide
  // this case. If the index is 7 and the new balance has 5 levels, the player has won them all.
  // The index is set to 4, and LevelCompleted() then treats that as the last level and wins the
  // event.
  const bool hasWonAllNewLevels = wasMerged && Data().CurrentLevelIndex >= levelsCount;
  if (!hasWonAllNewLevels) return;
  SetCurrentLevel(levelsCount - 1);
  if (_areLevelsCounted) LevelCompleted();
}

}  // namespace holiday
