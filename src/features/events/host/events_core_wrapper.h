// Connects live events to the core game. For example, notifies events about won levels, and opens event
// screens from deep links.
#pragma once

#include "base/terms/global_signals.h"
#include "features/events/public_api.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/hooks/feature_links.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "menu/win/win_features.h"

namespace ui {
class GameThemeManager;
}

namespace events {

class EventsAdapterLevels;

class EventsCoreWrapper final : public game::ILiveEvents,
                                public game::IEventsLinks,
                                public menu::IWinEventColours {
 public:
  struct Services {
    EventsPublicApi& Api;
    const EventsAdapterLevels& Levels;
    base::GlobalSignals& Signals;
    const ui::GameThemeManager& Themes;
  };
  explicit EventsCoreWrapper(const Services& services);

  bool OpenEventScreen(const std::string& placement) override;
  unsigned LastRequestedEventType() const override;
  // Returns true if the signal EventFinished has been raised for this event since the game was launched.
  bool IsEventFinished(unsigned eventId) const;

  void OnLevelStarted(const game::EventsLevelInfo& info);
  void OnLevelProgressChanged(const game::EventsLevelInfo& info, float progress);
  void OnLevelCompleted(const game::EventsLevelInfo& info, const game::LevelData& levelData);
  void OnLevelFailed(const game::EventsLevelInfo& info, float secondsPlayed);

  bool TryOpenByDeeplink(const std::string& link) override { return _services.Api.TryOpenByDeeplink(link); }
  std::optional<menu::WinEventColours> FindWinScreenColours(base::GameType gameType) const override;

 private:
  template <class Notify>
  void NotifyEvent(const game::EventsLevelInfo& info, Notify notifyAboutLevel) const;

  const Services _services;
  std::vector<std::uint32_t> _finishedEvents;
  base::Scope _scope;
};

}  // namespace events
