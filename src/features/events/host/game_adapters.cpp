/*
 * Connects the events framework to the game's windows, level start and seasonal events. A level
 * request passes through EventsAdapterLevels, which remembers it, looks up the matching event for
 * its colors, and hands a converted request to the starter. EventsAdapterTutorial decides in its
 * constructor whether the tutorial is already over, and otherwise listens to the seasons until one
 * of their changes completes it. The window functions do nothing if there is no windows manager.
 */
#include "features/events/host/game_adapters.h"

#include <algorithm>

#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "core/settings/profiles.h"
#include "features/events/event_instance.h"
#include "features/events/host/croco_quest_cache.h"
#include "features/events/public_api.h"
#include "features/seasons/live_ops_controller.h"
#include "features/seasons/rules/live_ops_event.h"
#include "game/flow/hooks/window_records.h"
#include "ui/windows/windows_by_record.h"
#include "ui/windows/windows_manager.h"

namespace events {

using game::LiveOpsEventState;

namespace {
bool IsStartEventOver(const seasons::LiveOpsController& seasons) {
  // This relies on the order of the LiveOpsEventState values: whatever comes after Started counts
  // as over.
  return seasons.GetStartEventState() > LiveOpsEventState::Started;
}

bool IsActiveOrdinarySeason(const seasons::LiveOpsEvent& event, LiveOpsEventState state) {
  // Both bounds are exclusive, so a season that is Idle or Missed isn't active. The comparison
  // depends on the order of the enum values.
  return !event.IsStartEvent() && state > LiveOpsEventState::Idle && state < LiveOpsEventState::Missed;
}

// Players who have taken part in an ordinary season don't need the start event, which is for new players.
bool HasPlayedOrdinarySeason(const seasons::LiveOpsController& seasons) {
  const bool hasFinishedSeason = !seasons.GetFinishedEvents(LiveOpsEventState::Won).empty() ||
                                 !seasons.GetFinishedEvents(LiveOpsEventState::Lost).empty();
  const auto currentSeason = seasons.CurrentEvent();
  // A season in progress counts even if the player hasn't won or lost one yet.
  return hasFinishedSeason ||
         (currentSeason && IsActiveOrdinarySeason(*currentSeason, currentSeason->State()));
}
}  // namespace

base::LevelDifficulty RemapEventDifficulty(std::uint32_t difficulty) {
  using enum base::LevelDifficulty;
  // The position in this array is the event's difficulty number: 0 gives Easy, 3 gives Expert and
  // 6 gives Legend. A larger number, such as 9, is limited to the last index and also gives
  // Legend.
  constexpr std::array EventDifficulties{Easy, Medium, Hard, Expert, Evil, Extreme, Legend};
  return EventDifficulties[std::min<std::size_t>(difficulty, EventDifficulties.size() - 1)];
}

EventPlayRequest ToRequest(const game::EventsLevelInfo& level) {
  return ConvertEventLevel<EventPlayRequest>(level);
}

// --- windows

ui::WindowsManager* EventsAdapterUi::GetWindowsManager() const {
  return core::ProjectContext::GetInstance<ui::WindowsManager>();
}

void EventsAdapterUi::OpenStartScreen() {
  if (ui::WindowsManager* windows = GetWindowsManager())
    ui::OpenFor(*windows,
                game::MainMenuWindowSettings{.From = std::string(base::WindowsId::EventsCoreScreen)});
}

void EventsAdapterUi::ReturnToWinScreen() {
  if (ui::WindowsManager* windows = GetWindowsManager()) windows->Back();
}

// --- levels

EventsAdapterLevels::EventsAdapterLevels(const Services& services)
    : _services(services),
      _userLevel(services.Levels.UserLevel),
      _segments(services.StartEvent, [this] { return _userLevel.GetUserLevel(-1); }),
      _starter(services.Levels) {
  // The new count isn't passed on. Listeners read it through CompletedLevelsCount() when the
  // signal arrives.
  _scope.Listen(services.Profile.TotalFinishedLevelsForLoChanged,
                [this](unsigned) { CompletedLevelsCountChanged.Invoke(); });
}

std::uint32_t EventsAdapterLevels::CompletedLevelsCount() const {
  return _services.Profile.TotalFinishedLevelsForLo();
}

// GetSegment() returns the number of the player's group. Its last digit is the player's skill level, starting
// at 1. The story book uses only the skill level, and counts it from 0.
int EventsAdapterLevels::GetSegmentationParameter(std::uint32_t eventType) {
  // For segment 23, the story book gets 3 - 1 = 2, while other event types get 23. A segment
  // ending in 0 would give -1, which is raised to 0.
  return eventType == EventCoreType::StoryBook ? std::max(0, GetSegment() % 10 - 1) : GetSegment();
}

void EventsAdapterLevels::RequestLevelStart(const EventPlayRequest& request) {
  // Stored before the starter runs, so code that is called during the start already finds this
  // request in LastRequest().
  _lastRequest = request;
  // Players who have started a level of the croco quest no longer need its introduction.
  const bool isIntroductionObsolete = request.EventType == EventCoreType::CrocoQuest;
  if (isIntroductionObsolete) _services.Croco.OnBoardingPopupShowed();
  const EventsController* framework = EventsController::Instance();
  // If there is no framework or no matching event, the level is still requested, only without
  // ColorData.
  const auto event = framework ? framework->PublicApi().Find(request) : nullptr;
  _starter.UpdateGameMode(base::GameMode::Classic);
  _starter.RequestLevelStart({.EventId = static_cast<int>(request.EventId),
                              .LevelId = request.LevelId,
                              .Difficulty = RemapEventDifficulty(request.Difficulty),
                              .LevelNum = static_cast<int>(request.LevelNum),
                              .LevelInfo = std::make_shared<game::EventsLevelInfo>(
                                  ConvertEventLevel<game::EventsLevelInfo>(request)),
                              .PlayButton = request.PlayButton,
                              .EventType = request.EventType,
                              .ColorData = event ? event->GetActionSheetData() : std::nullopt,
                              .UseAnyLevel = request.UseAnyLevel});
}

void EventsAdapterLevels::DeleteSavedLevels(std::uint32_t eventId) {
  _services.Levels.Saves.ClearLiveOpsProgress(static_cast<int>(eventId));
}

// --- the tutorial

EventsAdapterTutorial::EventsAdapterTutorial(seasons::LiveOpsController* seasons) {
  const bool hasSeasons = seasons && seasons->IsEnabled();
  // The order of these checks matters: `seasons` may be null, and the last two dereference it.
  // They are only evaluated if `hasSeasons` is true.
  _isCompleted = !hasSeasons || IsStartEventOver(*seasons) || HasPlayedOrdinarySeason(*seasons);
  // Nothing sets `_isCompleted` back to false, so a completed tutorial needs no subscriptions.
  if (_isCompleted) return;
  _scope.Listen(seasons->EventFinished, [this, seasons](int, LiveOpsEventState state) {
    // An event that ended in a state other than Missed completes the tutorial at once. After a
    // missed event, it completes only if the start event is over.
    const bool hasPlayedSeason = state != LiveOpsEventState::Missed;
    if (hasPlayedSeason || IsStartEventOver(*seasons)) Complete();
  });
  _scope.Listen(seasons->EventStateChanged,
                [this](const seasons::LiveOpsEvent& event, LiveOpsEventState state) {
                  // Becoming active in an ordinary season is enough, so the tutorial doesn't wait
                  // for that season to finish.
                  if (IsActiveOrdinarySeason(event, state)) Complete();
                });
}

// Both subscriptions lead here. The flag is set before the signal is raised, so listeners that ask
// IsTutorialCompleted() get true. Clearing the scope drops the subscriptions, so later season
// changes don't raise the signal again.
void EventsAdapterTutorial::Complete() {
  _isCompleted = true;
  _scope.Clear();
  TutorialCompleted.Invoke();
}

}  // namespace events
