#include "platform/services/vard_crashlytics.h"

#include <regex>

#include "base/number_text.h"
#include "base/text.h"
#include "core/json/json_value.h"
#include "platform/native/android_invoker.h"
#include "serialization/log_place.h"

namespace platform {

using core::Json;

namespace {
constexpr std::size_t CharactersThatCount = 100;
constexpr std::string_view UnknownFile = "<filename unknown>";

// Class, method and, in the second form, file and line.
constexpr const char* Frame = R"(([^\s]+)\.([^\s\.]+)\s?\(.*\))";
constexpr const char* FrameWithFile = R"(([^\s]+)\.([^\s\.]+)\s?\(.*\) .*[/|\\](.+):(\d+))";

bool MatchesOnce(const std::string& line, const std::regex& frame) {
  return std::distance(std::sregex_iterator(line.begin(), line.end(), frame), {}) == 1;
}

// The first line decides which form all of them have.
std::string ParseFrames(std::string_view stacktrace) {
  const std::vector<std::string> lines = base::Split(stacktrace, '\n');
  const std::regex plain(Frame);
  const std::regex withFile(FrameWithFile);
  const bool hasFiles = MatchesOnce(lines.front(), withFile);
  Json::List frames;
  if (hasFiles || MatchesOnce(lines.front(), plain)) {
    for (const std::string& line : lines) {
      std::smatch parts;
      if (!std::regex_search(line, parts, hasFiles ? withFile : plain)) continue;
      const bool isFileKnown = hasFiles && parts.str(3) != UnknownFile;
      frames.push_back(
          Json::Object{{"class", parts.str(1)},
                       {"method", parts.str(2)},
                       {"file", parts.str(isFileKnown ? 3 : 1)},
                       {"line", hasFiles ? base::ParseNumber<int>(parts.str(4)).value_or(0) : 0}});
    }
  }
  return Json(std::move(frames)).ToText();
}

void Report(std::string_view message, std::string_view stacktrace) {
  const std::size_t colon = message.find(':');
  const bool isNamed = colon != std::string_view::npos;
  const std::string name(isNamed ? base::Trim(message.substr(0, colon)) : "Exception");
  const std::string reason(isNamed ? base::Trim(message.substr(colon + 1)) : message);
  // What fails while the game ends finds the container empty.
  if (!AndroidInvoker::IsPresent()) return;
  AndroidInvoker::CallStatic(AndroidModule::Crashlytics, "LogEngineException",
                             name + " : " + reason + ". " + std::string(stacktrace), ParseFrames(stacktrace));
}
}  // namespace

VardCrashlytics::VardCrashlytics()
    : _logged(base::Runtime::Current().logged.Subscribe([this](const base::LogEntry& entry) {
        if (IsReported(entry)) LogException(entry.message, entry.place);
      })) {}

void VardCrashlytics::HearTheLog(int spamCount, bool errorAsNonFatal) {
  if (std::exchange(_hearsTheLog, true)) return;
  _spamCount = spamCount;
  _errorAsNonFatal = errorAsNonFatal;
}

bool VardCrashlytics::IsReported(const base::LogEntry& entry) const {
  if (entry.kind == base::LogKind::Error) return _errorAsNonFatal;
  return entry.kind == base::LogKind::Exception && (_hearsTheLog || entry.place == serialization::LogPlace);
}

void VardCrashlytics::LogException(std::string_view message, std::string_view stacktrace) {
  const std::u32string place = base::ToCodePoints(stacktrace).substr(0, CharactersThatCount);
  const int count = ++_exceptions[base::ToUtf8(place)];
  if (count == 1)
    Report(message, stacktrace);
  else if (count == _spamCount)
    Report("[spam] " + std::string(message), stacktrace);
}

}  // namespace platform
