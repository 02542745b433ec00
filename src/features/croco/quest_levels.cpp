/*
 * Loads the balance of one group of players and, if the balance asks for it, the sequence of
 * levels. ReadQuestLevels() gets each record through ReadValidRecord(), which finds the bytes by a
 * name built from kind and segment, deserializes them and runs FindErrors(). The first failure
 * ends the read, and is reported through the event. Falling back to another segment is left to the
 * caller.
 */
#include "features/croco/quest_levels.h"

#include "base/text.h"
#include "features/croco/quest_event.h"
#include "features/croco/rules/balance_checks.h"

namespace croco {

namespace {
template <class Record>
std::optional<Record> ReadValidRecord(const CrocoQuestEvent& event,
                                      const events::MasterConfigEventPackage& package,
                                      std::string_view recordKind, std::uint8_t segment) {
  // The default segment has no number in its name: "crocoquest_sequence" for 0, but
  // "crocoquest_sequence_3" for 3.
  const std::string path = base::Format(segment == DefaultSegment ? "crocoquest_{0}" : "crocoquest_{0}_{1}",
                                        recordKind, int{segment});
  const auto bytes = event.GetBytesFromLevelPack(path);
  if (!bytes) {
    event.ReportInvalidPackage(package, base::Format("{0} bytes are null. path: {1}", recordKind, path));
    return std::nullopt;
  }
  auto record = serialization::TryDeserialize<Record>(*bytes);
  if (!record) {
    event.ReportPackageException(package, events::ExceptionReason::parse_error,
                                 "cant deserialize. path: " + path);
    return std::nullopt;
  }
  if (const std::string errors = FindErrors(*record); !errors.empty()) {
    event.ReportInvalidPackage(package, base::Format("path: {0}. error: {1}", path, errors));
    return std::nullopt;
  }
  return record;
}
}  // namespace

std::optional<QuestLevels> ReadQuestLevels(const CrocoQuestEvent& event,
                                           const events::MasterConfigEventPackage& package,
                                           std::uint8_t segment) {
  const auto balance = ReadValidRecord<CrocoQuestEventBalanceData>(event, package, "balance", segment);
  if (!balance) return std::nullopt;
  // FindErrors() has already rejected a balance without Meta, so it can be dereferenced.
  if (!balance->Meta->UseSequence) return QuestLevels{.Balance = *balance, .Sequence = {}};
  const auto sequence = ReadValidRecord<CrocoQuestEventSequenceData>(event, package, "sequence", segment);
  // A valid balance is dropped too if its sequence is unusable.
  if (!sequence) return std::nullopt;
  return QuestLevels{.Balance = *balance, .Sequence = *sequence};
}

}  // namespace croco
