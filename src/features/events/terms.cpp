/*
 * Reads the device's local clock as event time and reduces package results to three kinds of
 * alert.
 */
#include "features/events/terms.h"

#include "core/schedule/moments.h"

namespace events {

std::uint32_t LocalUnixTime() {
  return static_cast<std::uint32_t>(core::LocalNow().ToUnix());
}

EventsAlertPopupType ToAlertType(PackageCallbackReason reason) {
  if (reason == PackageCallbackReason::NoInternet) return EventsAlertPopupType::NoInternet;
  if (reason == PackageCallbackReason::NoSpace) return EventsAlertPopupType::NoDiskSpace;
  // BadFile and Error both end here.
  return EventsAlertPopupType::SomethingWrong;
}

}  // namespace events
