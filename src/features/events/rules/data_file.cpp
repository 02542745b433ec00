#include "features/events/rules/data_file.h"

#include "base/text.h"

namespace events {

DataFileBytes::DataFileBytes(DataFileSettings settings)
    : _settings(std::move(settings)), _file(_settings.Folder / _settings.Name) {}

bool DataFileBytes::Read(const std::function<std::string(std::span<const std::uint8_t>)>& parse) {
  const auto content = _file.Read();
  if (!content) {
    if (base::FileExists(_file.GetPath()))
      ReportError(ExceptionReason::read_exception, "the file cannot be read");
    return false;
  }
  const bool isChainEventFile = _settings.Module.has_value();
  const std::string error = content->empty() ? "data bytes are empty" : parse(*content);
  if (error.empty()) return true;
  if (content->empty())
    ReportError(isChainEventFile ? ExceptionReason::no_data : ExceptionReason::read_exception, error);
  else
    ReportError(ExceptionReason::parse_error,
                isChainEventFile ? "parse result is null" : "deserialize error: " + error);
  _file.RenameAsDamaged(error);
  return false;
}

void DataFileBytes::Write(const std::optional<base::Bytes>& content) {
  if (!content) return ReportError(ExceptionReason::write_exception, "the record is too large");
  if (_settings.GetFreeBytes) {
    const std::int64_t neededBytes = 2 * std::ssize(*content);
    if (const std::int64_t freeBytes = _settings.GetFreeBytes(); freeBytes < neededBytes) {
      _file.WriteLater(*content);
      return ReportError(ExceptionReason::write_exception,
                         base::Format("Not enough space, needed: {0}, available: {1}. Skip writing",
                                      neededBytes, freeBytes));
    }
  }
  if (!_file.Write(*content)) ReportError(ExceptionReason::write_exception, "the file cannot be written");
}

void DataFileBytes::Delete() {
  if (!_file.Delete()) ReportError(ExceptionReason::write_exception, "the file cannot be deleted");
}

void DataFileBytes::ReportError(ExceptionReason reason, std::string_view message) const {
  analytics::GameHandledException(_settings.Module.value_or(FrameworkMeta()), _settings.Name, reason,
                                  _settings.Subject, message);
}

}  // namespace events
