/*
 * Does the file work for DataFile: it reads bytes and hands them to a parser, writes and deletes
 * the file, and reports failures to analytics. Content that is empty or can't be parsed is
 * reported first, and then the file is renamed as damaged. Write and Delete return nothing, so
 * callers don't learn of a failure from them.
 */
#include "features/events/rules/data_file.h"

#include "base/text.h"

namespace events {

// `_file` is built from `_settings`, not from the moved parameter, so `_settings` must stay
// declared before it.
DataFileContent::DataFileContent(DataFileSettings settings)
    : _settings(std::move(settings)), _file(_settings.Folder / _settings.Name) {}

bool DataFileContent::Read(const std::function<std::string(std::span<const std::uint8_t>)>& parseContent) {
  const auto content = _file.Read();
  if (!content) {
    // A missing file is normal, for example before the first save, so only a file that exists is
    // reported.
    if (base::FileExists(_file.GetPath()))
      ReportError(ExceptionReason::read_exception, "the file cannot be read");
    return false;
  }
  if (content->empty()) {
    constexpr const char* error = "data bytes are empty";
    ReportError(_settings.EmptyFileReason, error);
    _file.RenameAsDamaged(error);
    return false;
  }
  const std::string parseError = parseContent(*content);
  if (parseError.empty()) return true;
  const std::string& fixedMessage = _settings.ParseErrorMessage;
  ReportError(ExceptionReason::parse_error,
              fixedMessage.empty() ? "deserialize error: " + parseError : fixedMessage);
  // The rename gets the actual parse error, even if the report used the fixed message.
  _file.RenameAsDamaged(parseError);
  return false;
}

void DataFileContent::Write(const std::optional<base::Bytes>& content) {
  if (!content) return ReportError(ExceptionReason::write_exception, "the record is too large");
  if (_settings.GetFreeBytes) {
    constexpr int SafetyFactor = 2;
    // Content of 600 bytes needs 1,200 free bytes. With 1,199, the write is postponed and
    // reported.
    const std::int64_t neededBytes = SafetyFactor * std::ssize(*content);
    const std::int64_t freeBytes = _settings.GetFreeBytes();
    if (freeBytes < neededBytes) {
      _file.WriteLater(*content);
      return ReportError(ExceptionReason::write_exception,
                         base::Format("Not enough space, needed: {0}, available: {1}. Skip writing",
                                      neededBytes, freeBytes));
    }
  }
  if (!_file.Write(*content)) ReportError(ExceptionReason::write_exception, "the file cannot be written");
}

void DataFileContent::Delete() {
  if (!_file.Delete()) ReportError(ExceptionReason::write_exception, "the file cannot be deleted");
}

void DataFileContent::ReportError(ExceptionReason reason, std::string_view message) const {
  analytics::GameHandledException(_settings.Module, _settings.Name, reason, _settings.Subject, message);
}

}  // namespace events
