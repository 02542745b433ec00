#include "features/events/rules/data_file.h"

#include "base/text.h"

namespace events {

DataFileBytes::DataFileBytes(DataFileSettings settings)
    : _settings(std::move(settings)), _file(_settings.Folder / _settings.Name) {}

bool DataFileBytes::Read(const std::function<std::string(std::span<const std::uint8_t>)>& parse) {
  const auto content = _file.Read();
  if (!content) {
    if (base::FileExists(_file.GetPath())) Report(ExceptionReason::read_exception, "the file cannot be read");
    return false;
  }
  const bool isOfChain = _settings.Module.has_value();
  const std::string failure = content->empty() ? "data bytes are empty" : parse(*content);
  if (failure.empty()) return true;
  if (content->empty())
    Report(isOfChain ? ExceptionReason::no_data : ExceptionReason::read_exception, failure);
  else
    Report(ExceptionReason::parse_error,
           isOfChain ? "parse result is null" : "deserialize error: " + failure);
  _file.RenameAsDamaged(failure);
  return false;
}

void DataFileBytes::Write(const std::optional<base::Bytes>& content) {
  if (!content) return Report(ExceptionReason::write_exception, "the record is too large");
  if (_settings.FreeBytes) {
    const std::int64_t needed = 2 * std::ssize(*content);
    if (const std::int64_t free = _settings.FreeBytes(); free < needed) {
      _file.WriteLater(*content);
      return Report(
          ExceptionReason::write_exception,
          base::Format("Not enough space, needed: {0}, available: {1}. Skip writing", needed, free));
    }
  }
  if (!_file.Write(*content)) Report(ExceptionReason::write_exception, "the file cannot be written");
}

void DataFileBytes::Delete() {
  if (!_file.Delete()) Report(ExceptionReason::write_exception, "the file cannot be deleted");
}

void DataFileBytes::Report(ExceptionReason reason, std::string_view message) const {
  analytics::GameHandledException(_settings.Module.value_or(FrameworkMeta()), _settings.Name, reason,
                                  _settings.Subject, message);
}

}  // namespace events
