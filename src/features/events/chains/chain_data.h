// The saved data of all chain events of one type (see chain_event.h). The file "common_data" contains the
// last state of each event, so that an event doesn't start again after its end. Each event also has its own
// files:
//
//   events/<id>                 the player's progress
//   events/event_packages/<id>  the event's packages and its levels
//   events/event_configs/<id>   the event's entry in the server's list
#pragma once

#include "features/events/chains/chain_records.h"
#include "features/events/rules/data_file.h"

namespace events {

class EventModule;

struct ChainFileRules {
  // Prefix for the names of records in error reports, such as "Vardimont.Events.BookStory".
  std::string_view RecordsNamespace;
  bool ChecksFreeSpace = false;  // before each record is written
};

class ChainData {
 public:
  ChainData(const EventModule& module, const ChainFileRules& rules) : _module(module), _rules(rules) {}
  virtual ~ChainData() = default;

  virtual IDataFile<ChainCommonData>& Common() = 0;
  std::optional<ChainState> FindState(std::uint32_t eventId);
  void SaveState(std::uint32_t eventId, ChainState state);

  virtual std::unique_ptr<IDataFile<ChainProgress>> OpenProgress(std::uint32_t eventId) const = 0;
  virtual std::unique_ptr<IDataFile<ChainPackagesData>> OpenPackages(std::uint32_t eventId) const = 0;
  std::optional<MasterConfigEvent> FindConfig(std::uint32_t eventId) const;
  void SaveConfig(const MasterConfigEvent& config) const;  // does nothing if the saved one is the same
  void DeleteConfig(std::uint32_t eventId) const { OpenConfig(eventId)->Clear(); }

 protected:
  template <class Record, class Base = Record>
  std::unique_ptr<DataFile<Record, Base>> Open(std::string name) const {
    return std::make_unique<DataFile<Record, Base>>(
        FileSettings(std::move(name), serialization::Record<Record>::Info.name));
  }

 private:
  DataFileSettings FileSettings(std::string name, std::string_view recordName) const;
  std::unique_ptr<DataFile<EventConfigData>> OpenConfig(std::uint32_t eventId) const {
    return Open<EventConfigData>("events/event_configs/" + std::to_string(eventId));
  }

  const EventModule& _module;
  const ChainFileRules _rules;
};

template <class Event, class CommonRecord>
class ChainDataOf final : public ChainData {
 public:
  using ChainData::ChainData;

  IDataFile<ChainCommonData>& Common() override { return *_common; }
  std::unique_ptr<IDataFile<ChainProgress>> OpenProgress(std::uint32_t eventId) const override {
    return Open<typename Event::ProgressRecord, ChainProgress>("events/" + std::to_string(eventId));
  }
  std::unique_ptr<IDataFile<ChainPackagesData>> OpenPackages(std::uint32_t eventId) const override {
    return Open<typename Event::PackagesRecord, ChainPackagesData>("events/event_packages/" +
                                                                   std::to_string(eventId));
  }

 private:
  const std::unique_ptr<IDataFile<ChainCommonData>> _common =
      Open<CommonRecord, ChainCommonData>("common_data");
};

}  // namespace events
