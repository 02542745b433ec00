/*
 * Runs a single story book: it remembers the player's level, requests its start, reports the
 * outcome and pays the rewards at the end. After RequestLevel(), the EventLevel methods receive
 * what happens in the level; a completed level leads to SetCurrentLevel() for the next one or to
 * Complete() after the last. Progress lives in Data() and is written with Save(), while the levels
 * and rewards come from the segment's balance, which may be absent. If a new balance arrives,
 * FindBalanceUpdateError() can reject it, and AdaptProgress() fits the saved level to it.
 */
#include "features/book/book_event.h"

#include <algorithm>

#include "base/text.h"
#include "features/book/book_controller.h"
#include "features/events/content/event_colours.h"

namespace book {

using events::ChainState;
using events::EventPackageType;
using events::EventPlayRequest;
namespace analytics = events::analytics;

namespace {
void ReportChapterEnd(const events::AnalyticsEventMeta& meta, int chapter, std::uint32_t seconds) {
  analytics::Send("lo_progress", {{"id", meta.AnalyticsId},
                                  {"uid", std::int64_t{meta.EventId}},
                                  {"lo_type", meta.EventTypeName},
                                  {"time_1s", std::int64_t{seconds}},
                                  {"segment_id", std::int64_t{meta.Segment}},
                                  {"chapter", chapter},
                                  {"module_ver", meta.ModuleVersion}});
}

void ReportClaimedMedals(const events::AnalyticsEventMeta& meta, std::uint32_t secondsFromStart,
                         std::span<const events::MasterConfigEventAward> medals,
                         const events::Additions& commonParameters) {
  for (const events::MasterConfigEventAward& medal : medals) {
    // The outer braces are added separately, because Format() uses braces for its placeholders. An
    // award 7 with the value 1 gives {'7':'1'}.
    const std::string medalMessage = "{" + base::Format("'{0}':'{1}'", medal.AwardId, medal.Value) + "}";
    // Copied for each medal, so that the message of one medal isn't sent along with the next.
    events::Additions parameters = commonParameters;
    parameters.emplace_back("message", medalMessage);
    constexpr std::span<const events::EventsReward> noRewards;
    analytics::RewardClaim(meta, secondsFromStart, medal.AwardId, noRewards, parameters);
  }
}
}  // namespace

BookStoryEvent::BookStoryEvent(EventsBookStoryController& controller, const events::MasterConfigEvent& config)
    : ChainEventOf(controller, config), _controller(controller) {}

// --- levels

int BookStoryEvent::CurrentLevelIndex() const {
  if (!HasBalance()) return 0;
  // The index found or set in this session takes precedence over the saved ID, so levels that
  // share an ID can still be told apart.
  if (_currentLevelIndex) return *_currentLevelIndex;
  const auto& levels = SegmentBalance()->Levels;
  const auto firstLevelWithSavedId = std::ranges::find(levels, Data().CurrentLevelId, &LevelBalance::LevelId);
  // Returns the level's own Index, which other methods use as a position in Levels, so the two
  // must agree. An unknown ID leads back to the first level.
  return firstLevelWithSavedId == levels.end() ? 0 : static_cast<int>(firstLevelWithSavedId->Index);
}

void BookStoryEvent::SetCurrentLevel(int index, float progress) {
  // Needs a balance. For an index outside the segment, at() throws before any progress has been
  // changed.
  const LevelBalance& level = SegmentBalance()->Levels.at(static_cast<std::size_t>(index));
  _currentLevelIndex = index;
  Data().CurrentLevelId = level.LevelId;
  Data().CurrentLevelProgress = progress;
  Data().CurrentStage = level.Stage;
  Data().CurrentChapter = level.Chapter;
  Save();
}

void BookStoryEvent::RequestLevel(base::Ref<engine::Node> playButton) {
  // Counts from 0, while the requested level number counts from 1. Without a balance, the request
  // still goes out, as level 1 with difficulty 0 and the saved ID.
  const auto index = static_cast<std::uint32_t>(CurrentLevelIndex());
  RequestLevelStart({.Segment = Segment(),
                     .LevelNum = index + 1,
                     .LevelId = Data().CurrentLevelId,
                     .Difficulty = HasBalance() ? SegmentBalance()->Levels.at(index).Difficulty : 0,
                     .Progress = Data().CurrentLevelProgress,
                     .PlayButton = playButton});
}

void BookStoryEvent::EventLevelStarted(const EventPlayRequest& level) {
  Onboarding().LevelStarted();
  analytics::LevelStart(level, Meta(), Stage(), ChapterParameter());
}

void BookStoryEvent::EventLevelProgressChanged(const EventPlayRequest&, float progress) {
  // An exact comparison is enough here, since it only avoids saving the same value again.
  if (Data().CurrentLevelProgress == progress) return;
  Data().CurrentLevelProgress = progress;
  Save();
}

void BookStoryEvent::EventLevelLose(const EventPlayRequest& level, std::uint32_t seconds) {
  analytics::LevelLose(level, Meta(), Stage(), seconds, ChapterParameter());
}

void BookStoryEvent::EventLevelCompleted(const EventPlayRequest& level, std::uint32_t seconds,
                                         const events::NamedAmounts& boosters) {
  // Without the levels, neither the end of a chapter nor the next level can be determined, so
  // nothing is reported or advanced.
  if (!HasBalance()) return;
  const auto& levels = SegmentBalance()->Levels;
  const int index = CurrentLevelIndex();
  Onboarding().LevelFinished();
  analytics::LevelFinish(level, Meta(), Stage(), boosters, seconds, ChapterParameter());
  const bool isLastOfChapter = levels.at(static_cast<std::size_t>(index)).IsOpenChapter;
  // Must run before SetCurrentLevel(), which replaces the saved chapter with that of the next
  // level.
  if (isLastOfChapter) ReportChapterEnd(Meta(), Data().CurrentChapter, SecondsFromStart());
  // With 10 levels, index 9 completes the book, since 9 + 1 >= 10, and index 8 moves on to 9.
  const bool isLastLevel = index + 1 >= std::ssize(levels);
  if (isLastLevel)
    Complete();
  else
    SetCurrentLevel(index + 1);
}

// Claims the medals before marking the book as completed, so that they aren't lost if the game is closed in
// between. Copies the event's data first, because SetState() may remove the event.
void BookStoryEvent::Complete() {
  const events::AnalyticsEventMeta meta = Meta();
  const std::uint32_t stage = Stage(), secondsFromStart = SecondsFromStart();
  const events::Additions chapterParameter = ChapterParameter();
  const auto rewards = GetRewards();
  for (const auto& medal : Config().Awards) ClaimAward(medal.AwardId);
  if (!IsRetired()) Data().IsCompleted = true;
  SetState(ChainState::Completed);
  ReportClaimedMedals(meta, secondsFromStart, Config().Awards, chapterParameter);
  if (!rewards.empty()) {
    Framework().Game().AdapterRewards.ClaimRewards(rewards);
    // Medals and rewards are reported separately: each medal with an empty list of rewards, and
    // all rewards together without a medal.
    constexpr std::nullopt_t noMedal = std::nullopt;
    analytics::RewardClaim(meta, secondsFromStart, noMedal, rewards);
  }
  analytics::EventFinish(meta, events::EventFinishReason::win, stage);
}

std::vector<events::EventsReward> BookStoryEvent::GetRewards() const {
  std::vector<events::EventsReward> rewards;
  if (!HasBalance()) return rewards;
  for (const EventBalanceReward& reward : SegmentBalance()->Rewards)
    if (Framework().Game().AdapterRewards.CanShowReward(reward.RewardType))
      rewards.push_back({reward.RewardType, reward.Amount});
  return rewards;
}

// --- called by the game

engine::Template BookStoryEvent::BannerView() {
  const EventsBookStoryBannerData* banner = _ui.Packs().GetBanner();
  // An unset template stands for a missing banner. GetEventInfo() relies on this and reports no
  // event in that case.
  return banner ? banner->GetBanner() : engine::Template();
}

void BookStoryEvent::OnBannerClick() {
  // Static, so that the lambda can use it without capturing it.
  static constexpr const char* Placement = events::OpenPlacement::g_event_banner_active;
  _controller.Sounds().PlayClickSound();
  const auto openScreen = [this] {
    constexpr bool isOpenedFromBanner = true;
    return _ui.OpenEventScreen(Placement, isOpenedFromBanner);
  };
  OpenFromBanner(Placement, openScreen, events::IfOffline::TryToDownload);
}

bool BookStoryEvent::OpenByDeeplink() {
  // The state is checked first, so a link to a book that isn't active returns false without
  // opening a screen.
  return State() == ChainState::Active && OpenEventScreen(events::OpenPlacement::g_event_reminder);
}

std::optional<events::EventPlayInfo> BookStoryEvent::GetEventInfo() {
  if (State() != ChainState::Active || !BannerView().IsSet()) return std::nullopt;
  // Includes the current level: with 10 levels and index 3, 7 are left.
  const auto levelsLeft = HasBalance() ? std::ssize(SegmentBalance()->Levels) - CurrentLevelIndex() : 0;
  return events::EventPlayInfo{.EventTypeId = EventType(),
                               .EventId = EventId(),
                               .FinishDateUnixSec = FinishDate(),
                               .AvailableLevels = static_cast<std::uint32_t>(levelsLeft)};
}

std::optional<std::string> BookStoryEvent::GetEventTitle() {
  // The result is ignored, so the title is looked up even if the localization can't be set. The
  // two methods below return nothing if their themes can't be set.
  _ui.Packs().TrySetResourcesLocalization();
  return Assets().Text("um_book_title");
}

std::optional<events::EventWinScreenData> BookStoryEvent::GetWinScreenData() {
  if (!_ui.Packs().TrySetResourcesThemes()) return std::nullopt;
  return events::ReadWinScreenData(Assets(), "um_event_bookstory_win_screen_").Found;
}

std::optional<ui::EventActionSheetData> BookStoryEvent::GetActionSheetData() {
  if (!_ui.Packs().TrySetResourcesThemes()) return std::nullopt;
  return events::ReadActionSheetData(
             Assets(), "um_event_bookstory_action_sheet_",
             {.TextDefault = "text_default", .BackgroundPressed = "background_pressed"})
      .Found;
}

// --- states

void BookStoryEvent::OnStateEntered() {
  // Relies on the order of the enum: Disappeared and every state after it close the screens.
  if (State() >= ChainState::Disappeared) return _ui.CloseEventScreens();
  // The flag is saved the first time the book becomes active, so entering the state again changes
  // nothing.
  if (State() != ChainState::Active || Data().WasSegmentSet) return;
  Data().WasSegmentSet = true;
  Save();
}

bool BookStoryEvent::EndsWithoutPopup() const {
  // No popup is due for a skipped book or one whose finish popup has been shown, nor is one
  // possible without the resources package.
  return IsSkipped() || Data().IsFinishPopupShown ||
         !GetPackage(StoredPackages().Current, EventPackageType::Resources);
}

std::string BookStoryEvent::FinishedStateName() const {
  return Data().IsWinPopupShown ? "time_out_win" : events::EventState::time_out;
}

std::optional<std::string> BookStoryEvent::FinishReason() const {
  // Complete() reports the win itself, so no other reason is given here.
  if (Data().IsWinPopupShown) return std::nullopt;
  return IsSkipped() ? events::EventFinishReason::skipped : events::EventFinishReason::time;
}

// --- balance

std::string BookStoryEvent::FindBalanceUpdateError(const EventBalance&,
                                                   const SegmentRecord* newSegment) const {
  // An empty string means that the update is accepted. Without a new segment, there is nothing to
  // compare.
  if (!newSegment) return "";
  const std::string difference = FindStructureDifference(*newSegment, *SegmentBalance());
  return difference.empty() ? "" : "error:" + difference;
}

void BookStoryEvent::AdaptProgress(const SegmentRecord& newSegment) {
  // Keeps the player's position rather than the level's ID, and stores it while the old segment
  // can still be searched. If index 4 changes from level "a" to level "b", the player stays at
  // index 4, but the saved ID becomes "b" and the progress 0. If the ID at that index is the same,
  // the progress is kept. The index must exist in the new segment, or at() throws.
  _currentLevelIndex = CurrentLevelIndex();
  const std::string& levelId = newSegment.Levels.at(static_cast<std::size_t>(*_currentLevelIndex)).LevelId;
  if (Data().CurrentLevelId == levelId) return;
  Data().CurrentLevelId = levelId;
  Data().CurrentLevelProgress = 0;
  Save();
}

}  // namespace book
