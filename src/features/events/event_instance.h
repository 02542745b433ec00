// One event that the server has listed, from its first sight until it is retired.
//
// Whatever shows something of its packs (a banner, a widget, a screen) holds it by a shared_ptr: the packs
// stay mounted as long as the event lives. Such an event may be retired already; ask IsRetired before acting.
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
  AnalyticsEventMeta Meta() const;  // with its present segment

  virtual std::uint32_t StartDate() const = 0;
  virtual std::uint32_t FinishDate() const = 0;
  virtual std::uint32_t Segment() const { return 0; }
  virtual bool IsRetired() const = 0;
  virtual const EventPackages& StoredPackages() const = 0;

  // --- texts, colours and sounds of its packs
  EventAssets& Assets() { return _assets; }
  const EventAssets& Assets() const { return _assets; }
  // The present scene's manager, which then knows the windows of this event's resources. May be none.
  ui::WindowsManager* Windows();
  std::optional<base::Bytes> GetBytesFromLevelPack(std::uint32_t fileHash) const;
  std::optional<base::Bytes> GetBytesFromLevelPack(std::string_view fileName) const;

  // --- its banner
  virtual bool CanShowBanner() const = 0;
  // With an EventBannerBase. Asked only while CanShowBanner; unset when its pack has none.
  virtual engine::Template BannerView() = 0;
  void RequestShowBanner();  // if it can
  void RequestHideBanner();

  // --- what the game asks about it
  virtual bool OpenEventScreen(const std::string& placement) = 0;
  virtual bool OpenByDeeplink() { return OpenEventScreen(OpenPlacement::g_event_reminder); }
  virtual std::optional<EventPlayInfo> GetEventInfo() = 0;  // while it can be played
  virtual bool IsLevelsValidated() const = 0;
  virtual std::optional<std::string> GetEventTitle() { return {}; }
  virtual std::optional<EventWinScreenData> GetWinScreenData() { return {}; }
  virtual std::optional<ui::EventActionSheetData> GetActionSheetData() { return {}; }

  // --- its own levels
  // Fills in which event asks.
  void RequestLevelStart(EventPlayRequest request);
  virtual void EventLevelStarted(const EventPlayRequest&) {}
  virtual void EventLevelProgressChanged(const EventPlayRequest&, float /*progress*/) {}
  virtual void EventLevelCompleted(const EventPlayRequest&, std::uint32_t /*seconds*/, const Boosters&) {}
  virtual void EventLevelLose(const EventPlayRequest&, std::uint32_t /*seconds*/) {}

  // --- awards
  std::uint32_t FirstAwardId() const;  // of its configuration; 0 without one
  void ClaimAward(std::uint32_t awardId) const;
  void CacheAward(std::uint32_t awardId) const;  // its picture, ahead of time
  void CacheAwards() const;                      // all of its configuration

  void ReportException(std::string_view source, ExceptionReason reason, std::string_view subject,
                       std::string_view message) const;

 protected:
  void SetConfig(MasterConfigEvent config) { _config = std::move(config); }
  // To the game, by the public API's signals.
  void InvokeLaunched() const;
  void InvokeFinished(std::uint32_t segment) const;
  void InvokeLevelsValidated() const;

 private:
  EventModule& _module;
  MasterConfigEvent _config;
  EventAssets _assets;
};

}  // namespace events
