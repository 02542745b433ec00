// A single live event, such as this week's team race. When it is over, it is retired: its packages are
// deleted, and it is removed from the list of events.
//
// Everything that shows content from the event's packs (a banner, a widget, a screen) must keep a shared_ptr
// to the event, because destroying the event unmounts its packs. The event can be retired while such a
// pointer still exists, so check IsRetired() before using it.
#pragma once

#include "base/vdr/hash_value.h"
#include "features/events/content/event_assets.h"
#include "features/events/event_module.h"

namespace events {

class EventInstance : public std::enable_shared_from_this<EventInstance> {
 public:
  EventInstance(EventModule& module, MasterConfigEvent config);
  virtual ~EventInstance() = default;

  template <class T>
  std::shared_ptr<T> Shared() {
    return std::static_pointer_cast<T>(shared_from_this());
  }
  EventModule& Module() const { return _module; }
  EventsController& Framework() const { return _module.Framework(); }
  const MasterConfigEvent& Config() const { return _config; }
  std::uint32_t EventType() const { return _module.Info().EventTypeId; }
  std::uint32_t EventId() const { return _config.Meta->EventId; }
  AnalyticsEventMeta Meta() const;  // identifies the event in analytics

  virtual std::uint32_t StartDate() const = 0;
  virtual std::uint32_t FinishDate() const = 0;
  virtual std::uint32_t Segment() const { return 0; }
  virtual bool IsRetired() const = 0;
  virtual const EventPackages& StoredPackages() const = 0;

  // --- texts, colours and sounds from the event's packs
  EventAssets& Assets() { return _assets; }
  const EventAssets& Assets() const { return _assets; }
  // Returns the current scene's window manager, or null if there is none. If the event's resource pack is
  // mounted, first adds the pack's windows to the window manager.
  ui::WindowsManager* Windows();
  std::optional<base::Bytes> GetBytesFromLevelPack(std::uint32_t fileHash) const;
  std::optional<base::Bytes> GetBytesFromLevelPack(std::string_view fileName) const {
    return GetBytesFromLevelPack(base::HashValue(fileName));
  }

  // --- banner
  virtual bool CanShowBanner() const = 0;
  // Returns the banner's layout, which must contain an EventBannerBase. An unset template means that there is
  // no banner. Called only while CanShowBanner() is true.
  virtual engine::Template BannerView() = 0;
  void RequestShowBanner();  // does nothing unless CanShowBanner() is true
  void RequestHideBanner();

  // --- called by the game
  virtual bool OpenEventScreen(const std::string& placement) = 0;
  virtual bool OpenByDeeplink() { return OpenEventScreen(OpenPlacement::g_event_reminder); }
  virtual std::optional<EventPlayInfo> GetEventInfo() = 0;  // std::nullopt while the event can't be played
  virtual bool IsLevelsValidated() const = 0;
  virtual std::optional<std::string> GetEventTitle() { return {}; }
  virtual std::optional<EventWinScreenData> GetWinScreenData() { return {}; }
  virtual std::optional<ui::EventActionSheetData> GetActionSheetData() { return {}; }

  // --- the event's levels
  // Asks the game to start a level, after filling in the event's type and ids.
  void RequestLevelStart(EventPlayRequest request);
  virtual void EventLevelStarted(const EventPlayRequest&) {}
  virtual void EventLevelProgressChanged(const EventPlayRequest&, float /*progress*/) {}
  virtual void EventLevelCompleted(const EventPlayRequest&, std::uint32_t /*seconds*/, const NamedAmounts&) {}
  virtual void EventLevelLose(const EventPlayRequest&, std::uint32_t /*seconds*/) {}

  // --- awards
  std::uint32_t FirstAwardId() const;  // 0 if the event has no awards
  void ClaimAward(std::uint32_t awardId) const;
  void CacheAward(std::uint32_t awardId) const;  // preloads the award's picture
  void CacheAwards() const;                      // preloads the pictures of all the event's awards

  void ReportException(std::string_view source, ExceptionReason reason, std::string_view subject,
                       std::string_view message) const;

 protected:
  void SetConfig(MasterConfigEvent config) { _config = std::move(config); }
  // These functions raise the signals EventLaunched, EventFinished and EventLevelsValidated in
  // EventsPublicApi.
  void InvokeLaunched() const;
  void InvokeFinished() const;
  void InvokeLevelsValidated() const;

 private:
  EventModule& _module;
  MasterConfigEvent _config;
  EventAssets _assets;
};

}  // namespace events
