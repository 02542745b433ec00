#include "features/events/host/events_core_wrapper.h"

#include <algorithm>

#include "features/events/event_instance.h"
#include "features/events/host/game_adapters.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/core/level/level_data.h"
#include "ui/themes/game_theme_manager.h"

namespace events {

namespace {
constexpr base::Colour CrocoButtonInSepia{244 / 255.f, 234 / 255.f, 217 / 255.f, 1};
}

EventsCoreWrapper::EventsCoreWrapper(const Services& services) : _services(services) {
  EventsPublicApi& api = services.Api;
  _scope.Listen(services.Signals.LevelStarted, [&api](const AnyLevel& level) { api.AnyLevelStarted(level); });
  _scope.Listen(services.Signals.LevelResolved,
                [&api](const AnyLevel& level) { api.AnyLevelCompleted(level); });
  _scope.Listen(services.Signals.LevelFailed, [&api](const AnyLevel& level) { api.AnyLevelLose(level); });
  _scope.Listen(api.EventFinished, [this](std::uint32_t, std::uint32_t eventId, std::uint32_t) {
    _finishedEvents.push_back(eventId);
  });
}

bool EventsCoreWrapper::OpenEventScreen(const std::string& placement) {
  const auto event = _services.Api.Find(_services.Levels.LastRequest());
  return event && event->OpenEventScreen(placement);
}

unsigned EventsCoreWrapper::LastRequestedEventType() const {
  return _services.Levels.LastRequest().EventType;
}

bool EventsCoreWrapper::IsEventFinished(unsigned eventId) const {
  return std::ranges::count(_finishedEvents, eventId) > 0;
}

std::optional<menu::WinEventColours> EventsCoreWrapper::FindWinScreenColours(base::GameType) const {
  const auto event = _services.Api.Find(_services.Levels.LastRequest());
  const auto eventColours = event ? event->GetWinScreenData() : std::nullopt;
  if (!eventColours) return std::nullopt;
  const bool usesSepiaButton = event->EventType() == EventCoreType::CrocoQuest &&
                               _services.Themes.CurrentTheme() == ui::ThemeState::Sepia;
  return menu::WinEventColours{.GradientTop = eventColours->GradientTop,
                               .GradientCenter = eventColours->GradientCenter,
                               .GradientBottom = eventColours->GradientBottom,
                               .Shadow = eventColours->Shadow,
                               .ButtonFill = usesSepiaButton ? CrocoButtonInSepia : eventColours->ButtonFill};
}

// --- event levels

// Logs any exception that the event throws, so that the game can continue, for example to finish processing a
// win.
template <class Notify>
void EventsCoreWrapper::NotifyEvent(const game::EventsLevelInfo& info, Notify notifyAboutLevel) const {
  const EventPlayRequest level = ToRequest(info);
  if (const auto event = _services.Api.Find(level)) base::CatchExceptions(notifyAboutLevel)(*event, level);
}

void EventsCoreWrapper::OnLevelStarted(const game::EventsLevelInfo& info) {
  NotifyEvent(info, [](EventInstance& event, const auto& level) { event.EventLevelStarted(level); });
}

void EventsCoreWrapper::OnLevelProgressChanged(const game::EventsLevelInfo& info, float progress) {
  NotifyEvent(info, [=](EventInstance& event, const auto& level) {
    event.EventLevelProgressChanged(level, progress);
  });
}

void EventsCoreWrapper::OnLevelCompleted(const game::EventsLevelInfo& info,
                                         const game::LevelData& levelData) {
  NotifyEvent(info, [&](EventInstance& event, const auto& level) {
    constexpr bool includesExtraTime = true;
    event.EventLevelCompleted(
        level, static_cast<std::uint32_t>(levelData.Statistics.Time1S()),
        game::SudokuAnalytics::GetUsedBoosters(*levelData.Analytics, includesExtraTime));
  });
}

void EventsCoreWrapper::OnLevelFailed(const game::EventsLevelInfo& info, float secondsPlayed) {
  constexpr float noProgress = 0;
  OnLevelProgressChanged(info, noProgress);
  NotifyEvent(info, [=](EventInstance& event, const auto& level) {
    event.EventLevelLose(level, static_cast<std::uint32_t>(base::RoundToInt(secondsPlayed)));
  });
}

}  // namespace events
