/*
 * Implements what all live events share, whatever their type: identity for analytics, access to
 * their packs, and requests to the game. It keeps little state of its own. Ids and awards are read
 * from the config, and the rest is passed on to services reached through the module's framework,
 * so the module must outlive the event.
 */
#include "features/events/event_instance.h"

#include "features/awards/awards_manager.h"
#include "features/events/content/package_store.h"
#include "features/events/public_api.h"
#include "features/events/screens/events_ui.h"

namespace events {

// The assets are built from EventType() and EventId(), which read _module and _config. Both
// members must therefore stay declared before _assets.
EventInstance::EventInstance(EventModule& module, MasterConfigEvent config)
    : _module(module), _config(std::move(config)), _assets(module.Framework(), EventType(), EventId()) {}

AnalyticsEventMeta EventInstance::Meta() const {
  AnalyticsEventMeta meta = _module.Meta();
  meta.AnalyticsId = _config.Meta->AnalyticsId;
  meta.EventId = EventId();
  meta.Segment = Segment();
  return meta;
}

ui::WindowsManager* EventInstance::Windows() {
  return Framework().Ui().SetCurrent(*this);
}

// Reads only the current stored packages. The result is empty if they include no levels package.
std::optional<base::Bytes> EventInstance::GetBytesFromLevelPack(std::uint32_t fileHash) const {
  const auto* levels = GetPackage(StoredPackages().Current, EventPackageType::Levels);
  return levels ? Framework().Packages().GetVdrResourceBytes(*levels, fileHash) : std::nullopt;
}

void EventInstance::RequestShowBanner() {
  if (CanShowBanner()) Framework().BannerRequestShow.Invoke(*this);
}

// Unlike showing, hiding has no condition, so a banner can still be taken down after
// CanShowBanner() has turned false.
void EventInstance::RequestHideBanner() {
  Framework().BannerRequestHide.Invoke(*this);
}

// Overwrites the type and both ids, whatever the caller put there. The segment, level and other
// fields stay as the caller set them.
void EventInstance::RequestLevelStart(EventPlayRequest request) {
  request.EventType = EventType();
  request.EventId = EventId();
  request.EventAnalyticsId = _config.Meta->AnalyticsId;
  Framework().Game().AdapterLevels.RequestLevelStart(request);
}

// --- awards

std::uint32_t EventInstance::FirstAwardId() const {
  return _config.Awards.empty() ? 0 : _config.Awards.front().AwardId;
}

void EventInstance::ClaimAward(std::uint32_t awardId) const {
  Framework().Game().Awards.ClaimAward({awardId, awards::AwardType::Event, /*IsSyncRequired*/ true});
}

void EventInstance::CacheAward(std::uint32_t awardId) const {
  Framework().Game().Awards.CacheSprite(awardId, awards::AwardResourceType::Thumbnail);
}

void EventInstance::CacheAwards() const {
  for (const MasterConfigEventAward& award : _config.Awards) CacheAward(award.AwardId);
}

// --- reports and signals

void EventInstance::ReportException(std::string_view source, ExceptionReason reason, std::string_view subject,
                                    std::string_view message) const {
  // Passes the module's meta, which lacks the event's id and segment. Callers that need these must
  // put them in the subject or message.
  analytics::GameHandledException(_module.Meta(), source, reason, subject, message);
}

void EventInstance::InvokeLaunched() const {
  Framework().PublicApi().EventLaunched.Invoke(EventType(), EventId(), Segment());
}

void EventInstance::InvokeFinished() const {
  Framework().PublicApi().EventFinished.Invoke(EventType(), EventId(), Segment());
}

void EventInstance::InvokeLevelsValidated() const {
  Framework().PublicApi().EventLevelsValidated.Invoke(EventType(), EventId(), Segment());
}

}  // namespace events
