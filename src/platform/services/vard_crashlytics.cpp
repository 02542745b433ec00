#include "platform/services/vard_crashlytics.h"

#include <charconv>

#include "base/number_text.h"
#include "base/text.h"
#include "core/json/json_value.h"
#include "platform/native/android_invoker.h"
#include "serialization/log_source.h"

namespace platform {

using core::Json;

namespace {
constexpr std::size_t ComparedCharacters = 100;
constexpr std::string_view UnknownFile = "<filename unknown>";

constexpr std::string_view Blanks = " \t\r\f\v";
constexpr std::size_t NotFound = std::string_view::npos;

struct CallFrame {
  std::string_view type;
  std::string_view method;
  std::string_view file;
  int line = 0;
};

// Finds the first text of the form "Class.Method (", with or without the space, and returns the class and the
// method.
std::optional<CallFrame> ReadCall(std::string_view text) {
  const auto isBlank = [&](std::size_t at) { return Blanks.find(text[at]) != NotFound; };
  for (std::size_t word = text.find_first_not_of(Blanks); word != NotFound;) {
    const std::size_t wordEnd = std::min(text.find_first_of(Blanks, word), text.size());
    for (std::size_t end = wordEnd; end > word; --end) {
      const std::size_t bracket = end < text.size() && isBlank(end) ? end + 1 : end;
      if (bracket >= text.size() || text[bracket] != '(') continue;
      const std::size_t dot = text.rfind('.', end - 1);
      if (dot != NotFound && dot > word && dot + 1 < end)
        return CallFrame{text.substr(word, dot - word), text.substr(dot + 1, end - dot - 1)};
    }
    word = text.find_first_not_of(Blanks, wordEnd);
  }
  return std::nullopt;
}

// Reads a line of the form "Class.Method (arguments)".
std::optional<CallFrame> ReadPlainFrame(std::string_view line) {
  const std::size_t closing = line.rfind(')');
  return closing == NotFound ? std::nullopt : ReadCall(line.substr(0, closing));
}

// Reads a line of the form "Class.Method (arguments) (at folder/file:12)".
std::optional<CallFrame> ReadFrameWithFile(std::string_view line) {
  std::size_t colon = line.size();
  const auto isDigitAt = [&](std::size_t at) {
    return at < line.size() && line[at] >= '0' && line[at] <= '9';
  };
  do colon = line.substr(0, colon).rfind(':');
  while (colon != NotFound && !isDigitAt(colon + 1));
  if (colon == NotFound || colon == 0) return std::nullopt;
  const std::size_t slash = line.substr(0, colon - 1).find_last_of("/|\\");
  const std::size_t closing = slash == NotFound ? NotFound : line.substr(0, slash).rfind(") ");
  auto frame = closing == NotFound ? std::nullopt : ReadCall(line.substr(0, closing));
  if (!frame) return std::nullopt;
  frame->file = line.substr(slash + 1, colon - slash - 1);
  std::from_chars(line.data() + colon + 1, line.data() + line.size(), frame->line);
  return frame;
}

// Returns the frames as a JSON list. The first line determines the form of all lines.
std::string ParseFrames(std::string_view stacktrace) {
  const std::vector<std::string> lines = base::Split(stacktrace, '\n');
  const auto read = ReadFrameWithFile(lines.front()) ? ReadFrameWithFile : ReadPlainFrame;
  Json::List frames;
  if (!read(lines.front())) return Json(std::move(frames)).ToText();
  for (const std::string& line : lines) {
    const std::optional<CallFrame> frame = read(line);
    if (!frame) continue;
    const bool isFileKnown = !frame->file.empty() && frame->file != UnknownFile;
    frames.push_back(Json::Object{{"class", std::string(frame->type)},
                                  {"method", std::string(frame->method)},
                                  {"file", std::string(isFileKnown ? frame->file : frame->type)},
                                  {"line", frame->line}});
  }
  return Json(std::move(frames)).ToText();
}

void Report(std::string_view message, std::string_view stacktrace) {
  const std::size_t colon = message.find(':');
  const bool isNamed = colon != std::string_view::npos;
  const std::string name(isNamed ? base::Trim(message.substr(0, colon)) : "Exception");
  const std::string reason(isNamed ? base::Trim(message.substr(colon + 1)) : message);
  // While the game shuts down, the native layer may already have been destroyed.
  if (!AndroidInvoker::IsPresent()) return;
  AndroidInvoker::CallStatic(AndroidModule::Crashlytics, "LogEngineException",
                             name + " : " + reason + ". " + std::string(stacktrace), ParseFrames(stacktrace));
}
}  // namespace

VardCrashlytics::VardCrashlytics()
    : _logged(base::Runtime::Current().logged.Subscribe([this](const base::LogEntry& entry) {
        if (IsReported(entry)) LogException(entry.message, entry.source);
      })) {}

void VardCrashlytics::ReportLoggedExceptions(int spamCount, bool errorAsNonFatal) {
  if (std::exchange(_reportsAllExceptions, true)) return;
  _spamCount = spamCount;
  _errorAsNonFatal = errorAsNonFatal;
}

bool VardCrashlytics::IsReported(const base::LogEntry& entry) const {
  if (entry.kind == base::LogKind::Error) return _errorAsNonFatal;
  return entry.kind == base::LogKind::Exception &&
         (_reportsAllExceptions || entry.source.starts_with(serialization::LogSource));
}

void VardCrashlytics::LogException(std::string_view message, std::string_view stacktrace) {
  const std::u32string place = base::ToCodePoints(stacktrace).substr(0, ComparedCharacters);
  const int count = ++_exceptions[base::ToUtf8(place)];
  if (count == 1)
    Report(message, stacktrace);
  else if (count == _spamCount)
    Report("[spam] " + std::string(message), stacktrace);
}

}  // namespace platform
