#include "features/events/contests/contest_module.h"

#include "base/text.h"
#include "features/events/contests/contest_event.h"

namespace events {

namespace {
bool ShowFirstFinishPopup(const ContestModule& module, FinishPopupPlace place, const Action& onClosed) {
  for (const auto& each : module.Instances()) {
    auto& event = static_cast<ContestEvent&>(*each);
    if (event.CanShowFinishPopup(place) && event.ShowFinishPopup(place, onClosed)) return true;
  }
  return false;
}
}  // namespace

bool ContestModule::OnInitialize() {
  _data = ReadData();
  for (const ContestData::Entry& meta : _data->PreRemovedEvents()) {
    DiscardPackages(*meta);
    // An event that has only disappeared from the server's list may be listed again, so keep its saved level.
    if (!meta->HasFlag(EventFlags::RemovedFromConfig))
      Framework().Game().AdapterLevels.ForgetLevels(meta->EventId);
  }
  _data->TerminateEvents();
  return false;
}

void ContestModule::SetEvents(std::span<const MasterConfigEvent> configs) {
  for (const ContestData::Entry& gone : _data->SetRemoved(configs)) {
    AnalyticsEventMeta meta = Meta();
    meta.AnalyticsId = gone->AnalyticsId;
    meta.EventId = gone->EventId;
    meta.Segment = SegmentOf(*gone);
    analytics::EventStateChanged(meta, EventState::disappeared, {}, StateAdditions());
  }
  for (const MasterConfigEvent& config : configs) {
    const std::uint32_t id = config.Meta->EventId;
    if (!IsConfigValid(config) || _data->IsFullyFinished(id)) continue;
    _data->RestoreRemoved(id);
    if (const auto event = FindInstance(id))
      static_cast<ContestEvent&>(*event).UpdateConfig(config);
    else
      CreateEvent(config);
  }
}

bool ContestModule::IsConfigValid(const MasterConfigEvent& config) const {
  const auto refuse = [&](std::string_view subject, std::string_view fault) {
    analytics::GameHandledException(Meta(), "config", ExceptionReason::invalid_value, subject,
                                    base::Format("{0}. ev id: {1}", fault, config.Meta->EventId));
    return false;
  };
  // The deserializer turns a missing list into an empty one, so these checks cover both cases.
  if (config.Awards.empty()) return refuse("awards", "awards are null");
  if (config.Packages.empty()) return refuse("packages", "packages are null");
  bool isValid = true;
  for (const EventPackageType type : base::GetEnumValues<EventPackageType>())
    if (!GetPackage(config.Packages, type))
      isValid = refuse("packages", base::Format("{0} package null", base::NameOf(type)));
  return isValid;
}

void ContestModule::CreateEvent(const MasterConfigEvent& config) {
  ContestData::Entry meta = _data->TryGetMetaData(config.Meta->EventId);
  const bool isNew = !meta;
  const auto event = CreateEventInstance(config, isNew ? _data->AddMetaData(config) : meta);
  if (isNew) analytics::EventStateChanged(event->Meta(), EventState::New, {}, StateAdditions());
  AddInstance(event);
  event->Initialize();
}

void ContestModule::MoveToFullyFinished(ContestEvent& event) {
  DiscardPackages(event.MetaData());
  _data->TerminateEvent(event.Entry());
  RemoveInstance(event);
}

void ContestModule::DiscardPackages(ContestMeta& meta) const {
  const EventPackages& packages = _data->PackagesOf(meta);
  Framework().Packages().Discard(packages.Current);
  Framework().Packages().Discard(packages.Update);
}

bool ContestModule::TryShowPopup(const Action& onPopupClosed) {
  return ShowFirstFinishPopup(*this, FinishPopupPlace::StartScreen, onPopupClosed);
}

bool ContestModule::TryShowPopupOnWinScreen(const Action& onPopupClosed) {
  return ShowFirstFinishPopup(*this, FinishPopupPlace::WinScreen, onPopupClosed);
}

}  // namespace events
