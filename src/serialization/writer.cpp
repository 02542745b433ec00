#include "serialization/writer.h"

#include <cstring>

#include "base/runtime.h"
#include "base/text.h"
#include "serialization/log_source.h"

namespace serialization {

namespace {
constexpr std::uint16_t PayloadVersion = 1;
constexpr std::size_t SchemaOffset = 19;
constexpr std::size_t MaxCount = 0xFFFF;
}  // namespace

bool Schema::BeginClass(std::uint8_t id, std::size_t fieldCount) {
  if (_classes[id]) return false;
  _classes[id] = true;
  Add(id);
  Add(static_cast<std::uint8_t>(fieldCount));
  return true;
}

Writer::Writer(const RecordInfo& root, const Schema& schema, std::size_t contentSize) {
  const std::size_t contentOffset = SchemaOffset + schema.Bytes().size();
  _bytes.resize(contentOffset + sizeof(root.classId) + contentSize);
  Add(FormatVersion);
  Add(root.payloadType);
  Add(PayloadVersion);
  Add(static_cast<std::uint32_t>(SchemaOffset));
  Add(static_cast<std::uint16_t>(schema.Bytes().size()));
  Add(static_cast<std::uint32_t>(contentOffset));
  Add(static_cast<std::uint32_t>(contentSize));
  AddNumbers(schema.Bytes());
  Add(root.classId);
}

void Writer::Add(std::string_view text) {
  AddCount(text.size());
  std::uint8_t* destination = ReserveBytes(text.size());
  if (destination && !text.empty()) std::memcpy(destination, text.data(), text.size());
}

void Writer::AddCount(std::size_t count) {
  if (count > MaxCount) _hasOverflow = true;
  Add(static_cast<std::uint16_t>(count));
}

void ReportMissingRecord(std::string_view name) {
  base::Log(base::LogKind::Exception, LogSourceOf(name),
            base::Format("[VardSerializer] NullRef type: \"{0}\"", name));
}

void ReportOversizedRecord(std::string_view name) {
  base::Log(base::LogKind::Exception, LogSourceOf(name),
            base::Format("[Serializer] {0} contains a string or collection with more than {1} elements", name,
                         static_cast<std::int64_t>(MaxCount)));
}

}  // namespace serialization
