#include "features/events/contests/contest_data.h"

#include <algorithm>

#include "base/text.h"
#include "features/events/event_module.h"

namespace events {

namespace {
ContestData::Entry FindEntry(const ContestData::List& list, std::uint32_t eventId) {
  const auto found = std::ranges::find(list, eventId, &ContestMeta::EventId);
  return found == list.end() ? nullptr : *found;
}

DataFileSettings ContestFile(const EventModule& module, std::string name, std::string_view subject) {
  return {.Folder = module.SaveFolder(),
          .Name = std::move(name),
          .Subject = base::Format("{0}_{1}", module.Info().EventTypeId, subject)};
}
}  // namespace

DataFileSettings CommonFile(const EventModule& module) {
  return ContestFile(module, "common_data", "common_data");
}

DataFileSettings FinishFile(const EventModule& module) {
  return ContestFile(module, "finish_data", "finish_data");
}

DataFileSettings ProgressFile(const EventModule& module, std::uint32_t eventId) {
  return ContestFile(module, base::Format("progresses/{0}", eventId),
                     base::Format("{0}_event_data", eventId));
}

void ContestData::SetFlag(std::uint64_t flags) {
  _flags |= flags;
  SaveCommon();
}

ContestData::Entry ContestData::TryGetMetaData(std::uint32_t eventId) const {
  return FindEntry(_cached, eventId);
}

ContestData::Entry ContestData::AddMetaData(const MasterConfigEvent& config) {
  const Entry meta = _cached.emplace_back(NewEntry(config));
  meta->EventId = config.Meta->EventId;
  meta->AnalyticsId = config.Meta->AnalyticsId;
  PackagesOf(*meta).Current = config.Packages;
  return meta;
}

bool ContestData::IsFullyFinished(std::uint32_t eventId) const {
  if (FindEntry(_cached, eventId) || FindEntry(_preRemoved, eventId)) return false;
  const Entry meta = FindEntry(_finished, eventId);
  return meta && meta->GeneralState == GeneralState::Finished &&
         !meta->HasFlag(EventFlags::RemovedFromConfig);
}

ContestData::List ContestData::SetRemoved(std::span<const MasterConfigEvent> listed) {
  List removed;
  for (const Entry& meta : _cached)
    if (std::ranges::none_of(listed,
                             [&](const auto& config) { return config.Meta->EventId == meta->EventId; }))
      removed.push_back(meta);
  for (const Entry& meta : removed) {
    meta->Flags |= EventFlags::RemovedFromConfig;
    meta->MarkedFinishedDate = LocalSeconds();
    std::erase(_cached, meta);
    _preRemoved.push_back(meta);
  }
  if (!removed.empty()) SaveCommon();
  return removed;
}

void ContestData::RestoreRemoved(std::uint32_t eventId) {
  for (List* list : {&_cached, &_preRemoved, &_finished}) {
    const Entry meta = FindEntry(*list, eventId);
    if (!meta) continue;
    if (!meta->HasFlag(EventFlags::RemovedFromConfig)) return;
    meta->Flags &= ~EventFlags::RemovedFromConfig;
    meta->MarkedFinishedDate = 0;
    std::erase(*list, meta);
    _cached.push_back(meta);
    // Save the current events before the finished ones. If the game is killed between the two calls, the
    // event is in both files. In the opposite order, it would be in neither of them.
    SaveCommon();
    if (list == &_finished) SaveFinished();
    return;
  }
}

void ContestData::SoftFinishEvent(const Entry& meta) {
  if (std::erase(_cached, meta) > 0) _preRemoved.push_back(meta);
  SaveCommon();
}

void ContestData::TerminateEvent(const Entry& meta) {
  std::erase(_cached, meta);
  std::erase(_preRemoved, meta);
  AddFinished(meta);
  SaveFinished();
  SaveCommon();
}

void ContestData::TerminateEvents() {
  if (_preRemoved.empty()) return;
  for (const Entry& meta : std::exchange(_preRemoved, {})) AddFinished(meta);
  SaveFinished();
  SaveCommon();
}

void ContestData::AddFinished(const Entry& meta) {
  std::erase_if(_finished, [&](const Entry& each) { return each->EventId == meta->EventId; });
  _finished.push_back(meta);
}

}  // namespace events
