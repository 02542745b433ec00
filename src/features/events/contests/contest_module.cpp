/*
 * Keeps the running contest events in step with the server's list and the saved records.
 * OnInitialize reads the records and clears out those left for removal. SetEvents then handles
 * records that are no longer listed, and updates or creates an event for each usable entry. A
 * retired event leaves through MoveToFullyFinished. These steps share _data, which is null until
 * OnInitialize has run, so that call must come first.
 */
#include "features/events/contests/contest_module.h"

#include "base/text.h"
#include "features/events/contests/contest_event.h"

namespace events {

namespace {
// If an event is due but its popup fails to open, the search goes on with the next event.
bool ShowFirstFinishPopup(const ContestModule& module, FinishPopupLocation location, const Action& onClosed) {
  for (const auto& event : module.Events())
    if (event->CanShowFinishPopup(location) && event->ShowFinishPopup(location, onClosed)) return true;
  return false;
}
}  // namespace

void ContestModule::OnInitialize() {
  _data = ReadData();
  RemoveOldEvents();
}

void ContestModule::RemoveOldEvents() {
  const ContestData::List& oldEvents = _data->PreRemovedEvents();
  for (const ContestData::RecordPointer& record : oldEvents) {
    DiscardPackages(*record);
    const bool mayBeListedAgain = record->HasFlag(EventFlags::RemovedFromConfig);
    if (!mayBeListedAgain) Framework().Game().AdapterLevels.DeleteSavedLevels(record->EventId);
  }
  // Comes last because the loop still needs the packages and event ids of the records.
  _data->TerminateEvents();
}

void ContestModule::SetEvents(std::span<const MasterConfigEvent> configs) {
  const ContestData::List unlistedEvents = _data->SetRemoved(configs);
  for (const ContestData::RecordPointer& record : unlistedEvents) ReportDisappeared(*record);
  for (const MasterConfigEvent& config : configs) {
    const std::uint32_t eventId = config.Meta->EventId;
    // An invalid entry leaves an event that is already running under this id with its earlier
    // config. A fully finished event is skipped so that it isn't created again.
    if (!IsConfigValid(config) || _data->IsFullyFinished(eventId)) continue;
    _data->RestoreRemoved(eventId);
    if (const auto event = GetEvent(eventId))
      event->UpdateConfig(config);
    else
      CreateEvent(config);
  }
}

void ContestModule::ReportDisappeared(const ContestRecord& record) const {
  AnalyticsEventMeta meta = Meta();
  meta.AnalyticsId = record.AnalyticsId;
  meta.EventId = record.EventId;
  meta.Segment = SegmentOf(record);
  analytics::EventStateChanged(meta, EventState::disappeared, {}, StateAdditions());
}

bool ContestModule::IsConfigValid(const MasterConfigEvent& config) const {
  const auto reportError = [&](std::string_view subject, std::string_view error) {
    analytics::GameHandledException(Meta(), "config", ExceptionReason::invalid_value, subject,
                                    base::Format("{0}. ev id: {1}", error, config.Meta->EventId));
    return false;
  };
  // The deserializer turns a missing list into an empty one, so these checks cover both cases.
  if (config.Awards.empty()) return reportError("awards", "awards are null");
  if (config.Packages.empty()) return reportError("packages", "packages are null");
  // The loop doesn't stop at the first missing type, so each gets its own report. If levels and
  // localization are missing, two errors are sent.
  bool isValid = true;
  for (const EventPackageType type : base::GetEnumValues<EventPackageType>())
    if (!GetPackage(config.Packages, type))
      isValid = reportError("packages", base::Format("{0} package null", base::NameOf(type)));
  return isValid;
}

void ContestModule::CreateEvent(const MasterConfigEvent& config) {
  ContestData::RecordPointer record = _data->TryGetMetaData(config.Meta->EventId);
  // Must be read before AddMetaData creates the record. An event with a saved record reuses it and
  // isn't reported as new again.
  const bool isNew = !record;
  const auto event = CreateEventInstance(config, isNew ? _data->AddMetaData(config) : record);
  if (isNew) analytics::EventStateChanged(event->Meta(), EventState::New, {}, StateAdditions());
  AddInstance(event);
  event->Initialize();
}

void ContestModule::MoveToFullyFinished(ContestEvent& event) {
  DiscardPackages(event.MetaData());
  _data->TerminateEvent(event.SharedRecord());
  // Comes last because the calls above still use the event, and this one may release the module's
  // reference to it.
  RemoveInstance(event);
}

void ContestModule::DiscardPackages(ContestRecord& record) const {
  const EventPackages& packages = _data->PackagesOf(record);
  Framework().Packages().AbortAndRemove(packages.Current);
  Framework().Packages().AbortAndRemove(packages.Update);
}

bool ContestModule::TryShowPopup(const Action& onPopupClosed) {
  return ShowFirstFinishPopup(*this, FinishPopupLocation::StartScreen, onPopupClosed);
}

bool ContestModule::TryShowPopupOnWinScreen(const Action& onPopupClosed) {
  return ShowFirstFinishPopup(*this, FinishPopupLocation::WinScreen, onPopupClosed);
}

}  // namespace events
