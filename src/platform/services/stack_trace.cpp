#include "platform/services/stack_trace.h"

#include <charconv>
#include <optional>

#include "base/text.h"
#include "core/json/json_value.h"

namespace platform {

using core::Json;

namespace {
constexpr std::string_view UnknownFile = "<filename unknown>";

constexpr std::string_view Blanks = " \t\r\f\v";
constexpr std::size_t NotFound = std::string_view::npos;

struct CallFrame {
  std::string_view type;
  std::string_view method;
  std::string_view file;
  int line = 0;
};

// Returns true if the text begins with an opening bracket, or with a space and an opening bracket.
bool StartsWithArguments(std::string_view text) {
  const bool hasSpace = !text.empty() && Blanks.find(text.front()) != NotFound;
  return text.substr(hasSpace ? 1 : 0).starts_with('(');
}

// Reads a name of the form "Class.Method". The class may contain further dots.
std::optional<CallFrame> ParseMethodName(std::string_view name) {
  const std::size_t lastDot = name.rfind('.');
  if (lastDot == NotFound) return std::nullopt;
  const CallFrame call{.type = name.substr(0, lastDot), .method = name.substr(lastDot + 1)};
  return call.type.empty() || call.method.empty() ? std::nullopt : std::optional(call);
}

// Finds a call whose class name begins at `wordStart`, and whose method name ends at or before `wordEnd`.
std::optional<CallFrame> FindCallInWord(std::string_view text, std::size_t wordStart, std::size_t wordEnd) {
  for (std::size_t nameEnd = wordEnd; nameEnd > wordStart; --nameEnd) {
    if (!StartsWithArguments(text.substr(nameEnd))) continue;
    if (const auto call = ParseMethodName(text.substr(wordStart, nameEnd - wordStart))) return call;
  }
  return std::nullopt;
}

// Finds the first text of the form "Class.Method (", with or without the space, and returns the class and the
// method.
std::optional<CallFrame> FindCall(std::string_view text) {
  std::size_t wordStart = text.find_first_not_of(Blanks);
  while (wordStart != NotFound) {
    const std::size_t wordEnd = std::min(text.find_first_of(Blanks, wordStart), text.size());
    if (const auto call = FindCallInWord(text, wordStart, wordEnd)) return call;
    wordStart = text.find_first_not_of(Blanks, wordEnd);
  }
  return std::nullopt;
}

// Reads a line of the form "Class.Method (arguments)".
std::optional<CallFrame> ParsePlainFrame(std::string_view line) {
  const std::size_t closing = line.rfind(')');
  return closing == NotFound ? std::nullopt : FindCall(line.substr(0, closing));
}

// Returns the position of the last colon that is followed by a digit.
std::size_t FindLineNumberColon(std::string_view line) {
  const auto isDigit = [&](std::size_t index) {
    return index < line.size() && line[index] >= '0' && line[index] <= '9';
  };
  std::size_t colon = line.rfind(':');
  while (colon != NotFound && !isDigit(colon + 1)) colon = line.substr(0, colon).rfind(':');
  return colon;
}

// Returns the position of the last separator that is followed by a file name. The text must not be empty.
std::size_t FindSeparatorBeforeFileName(std::string_view callAndFile) {
  constexpr std::string_view PathSeparators = "/|\\";
  constexpr std::size_t MinFileNameLength = 1;
  return callAndFile.substr(0, callAndFile.size() - MinFileNameLength).find_last_of(PathSeparators);
}

// Reads a line of the form "Class.Method (arguments) (at folder/file:12)".
std::optional<CallFrame> ParseFrameWithFile(std::string_view line) {
  const std::size_t colon = FindLineNumberColon(line);
  if (colon == NotFound || colon == 0) return std::nullopt;
  const std::string_view callAndFile = line.substr(0, colon), lineNumber = line.substr(colon + 1);
  const std::size_t separator = FindSeparatorBeforeFileName(callAndFile);
  if (separator == NotFound) return std::nullopt;
  const std::string_view callAndFolder = callAndFile.substr(0, separator);
  const std::string_view fileName = callAndFile.substr(separator + 1);
  const std::size_t argumentsEnd = callAndFolder.rfind(") ");
  if (argumentsEnd == NotFound) return std::nullopt;
  auto frame = FindCall(callAndFolder.substr(0, argumentsEnd));
  if (!frame) return std::nullopt;
  frame->file = fileName;
  std::from_chars(lineNumber.data(), lineNumber.data() + lineNumber.size(), frame->line);
  return frame;
}
}  // namespace

std::string ConvertStackTraceToJson(std::string_view stackTrace) {
  const std::vector<std::string> lines = base::Split(stackTrace, '\n');
  const bool containFiles = ParseFrameWithFile(lines.front()).has_value();
  const auto parseFrame = containFiles ? ParseFrameWithFile : ParsePlainFrame;
  Json::List frames;
  const bool isStackTrace = parseFrame(lines.front()).has_value();
  if (!isStackTrace) return Json(std::move(frames)).ToText();
  for (const std::string& line : lines) {
    const std::optional<CallFrame> frame = parseFrame(line);
    if (!frame) continue;
    const bool isFileKnown = !frame->file.empty() && frame->file != UnknownFile;
    frames.push_back(Json::Object{{"class", std::string(frame->type)},
                                  {"method", std::string(frame->method)},
                                  {"file", std::string(isFileKnown ? frame->file : frame->type)},
                                  {"line", frame->line}});
  }
  return Json(std::move(frames)).ToText();
}

}  // namespace platform
