// One live event that the server has listed, such as the team race of this week. When an event has ended, it
// is retired: its packages are deleted, and its module removes it from the list.
//
// Everything that shows content from the event's packs (a banner, a widget, a screen) must keep a shared_ptr
// to the event, because the packs are unmounted when the object is destroyed. The event may already be
// retired then, so check IsRetired() before you act on it.
#pragma once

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
  AnalyticsEventMeta Meta() const;  // with the current segment

  virtual std::uint32_t StartDate() const = 0;
  virtual std::uint32_t FinishDate() const = 0;
  virtual std::uint32_t Segment() const { return 0; }
  virtual bool IsRetired() const = 0;
  virtual const EventPackages& StoredPackages() const = 0;

  // --- texts, colours and sounds from its packs
  EventAssets& Assets() { return _assets; }
  const EventAssets& Assets() const { return _assets; }
  // Returns the window manager of the current scene, or null if there is none. First adds the windows of this
  // event's resources pack to it, if that pack is mounted.
  ui::WindowsManager* Windows();
  std::optional<base::Bytes> GetBytesFromLevelPack(std::uint32_t fileHash) const;
  std::optional<base::Bytes> GetBytesFromLevelPack(std::string_view fileName) const;

  // --- banner
  virtual bool CanShowBanner() const = 0;
  // Returns the layout of the banner, which must contain an EventBannerBase. Called only while
  // CanShowBanner() is true. If the returned template isn't set, no banner is shown.
  virtual engine::Template BannerView() = 0;
  void RequestShowBanner();  // if CanShowBanner()
  void RequestHideBanner();

  // --- called by the game
  virtual bool OpenEventScreen(const std::string& placement) = 0;
  virtual bool OpenByDeeplink() { return OpenEventScreen(OpenPlacement::g_event_reminder); }
  virtual std::optional<EventPlayInfo> GetEventInfo() = 0;  // std::nullopt while the event can't be played
  virtual bool IsLevelsValidated() const = 0;
  virtual std::optional<std::string> GetEventTitle() { return {}; }
  virtual std::optional<EventWinScreenData> GetWinScreenData() { return {}; }
  virtual std::optional<ui::EventActionSheetData> GetActionSheetData() { return {}; }

  // --- levels of the event
  // Fills in the type and the ids of this event, and asks the game to start the level.
  void RequestLevelStart(EventPlayRequest request);
  virtual void EventLevelStarted(const EventPlayRequest&) {}
  virtual void EventLevelProgressChanged(const EventPlayRequest&, float /*progress*/) {}
  virtual void EventLevelCompleted(const EventPlayRequest&, std::uint32_t /*seconds*/, const Boosters&) {}
  virtual void EventLevelLose(const EventPlayRequest&, std::uint32_t /*seconds*/) {}

  // --- awards
  std::uint32_t FirstAwardId() const;  // the first one in the configuration; 0 if there is none
  void ClaimAward(std::uint32_t awardId) const;
  void CacheAward(std::uint32_t awardId) const;  // loads its picture in advance
  void CacheAwards() const;                      // all awards in the configuration

  void ReportException(std::string_view source, ExceptionReason reason, std::string_view subject,
                       std::string_view message) const;

 protected:
  void SetConfig(MasterConfigEvent config) { _config = std::move(config); }
  // These raise the matching signals of EventsPublicApi.
  void InvokeLaunched() const;
  void InvokeFinished(std::uint32_t segment) const;
  void InvokeLevelsValidated() const;

 private:
  EventModule& _module;
  MasterConfigEvent _config;
  EventAssets _assets;
};

}  // namespace events
