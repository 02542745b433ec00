#include "features/events/terms.h"

#include "core/schedule/moments.h"

namespace events {

std::uint32_t LocalSeconds() {
  return static_cast<std::uint32_t>(core::LocalNow().ToUnix());
}

EventsAlertPopupType AlertFor(PackageCallbackReason failure) {
  if (failure == PackageCallbackReason::NoInternet) return EventsAlertPopupType::NoInternet;
  if (failure == PackageCallbackReason::NoSpace) return EventsAlertPopupType::NoDiskSpace;
  return EventsAlertPopupType::SomethingWrong;
}

}  // namespace events
