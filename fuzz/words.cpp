// Feeds malformed strings to the parsers of short external strings: links, dates, versions, file names,
// format patterns and text tags.
#include "base/base64.h"
#include "base/colour.h"
#include "base/file_time.h"
#include "base/text.h"
#include "base/time_utils.h"
#include "core/device/deep_link.h"
#include "engine/scene/field_values.h"
#include "engine/text/text_tags.h"
#include "features/daily/wire/month_key.h"
#include "features/migration/saves/old_dates.h"
#include "features/seasons/rules/live_ops_deeplink.h"
#include "features/seasons/rules/live_ops_time.h"
#include "fuzz/frame/fuzz_target.h"

namespace fuzz {

namespace {
using Text = std::string_view;

// Creates a fuzz target for short strings. `read` returns a value that converts to true if the string was
// accepted.
FuzzTarget CreateTextTarget(std::string name, auto read, std::vector<std::string> seeds) {
  // The cast gives all parsers the same result type. An optional counts as accepted if it holds a
  // value, even if that value is 0. The function is captured by value, because the target is used
  // after this call has returned.
  const auto acceptsInput = [read](FuzzInput input) { return static_cast<bool>(read(base::AsText(input))); };
  return {std::move(name), acceptsInput, std::move(seeds)};
}

// Takes an optional so that the result of a date parser can be passed on directly. An accepted
// date also runs through the conversions to text, timestamp and packed date. Their results are
// ignored, as they only have to cope with each date that a parser lets through.
bool ConvertDate(std::optional<base::DateTime> date) {
  if (!date) return false;
  base::ToIsoText(*date);
  base::ToUnixTimestamp(*date);
  base::FromPackedDate(base::ToPackedDate(date->ToLocalTime()));
  return true;
}

// The conditions run from left to right, so the number is only read from a link that could be
// parsed, and the link is only turned back into text if its number isn't 0. The seed with
// eventid=15 passes the second condition, while eventid=0 would end there.
bool ReadLink(Text text) {
  const auto link = core::DeepLink::Parse(text);
  return link && link->Number<int>("eventid") != 0 && !link->ToString().empty();
}

// Reads one number in several date formats. The first result is ignored, so that format is tried
// with every number. The others are joined with &&, so each is only tried if the number was valid
// in the formats before it.
bool ReadDateNumber(Text text) {
  const auto number = base::ParseNumber<std::int64_t>(text);
  if (!number) return false;
  seasons::LiveOpsTimeManager::TryFromLiveopsLong(*number);
  return ConvertDate(base::FromPackedDate(*number)) && ConvertDate(base::FromSecondsPrecision(*number)) &&
         ConvertDate(base::TimestampToDateTime(*number, base::DateKind::Local));
}

// Checks a rule instead of just looking for crashes: a path that JoinPathSafely() accepts must lie
// in the folder. Rejecting a name is fine and returns false.
bool ReadFileName(Text text) {
  const std::string folder = "/player";
  const auto file = base::JoinPathSafely(folder, text);
  if (!file) return false;
  // The path is normalised first, because "/player/../x" does start with "/player" but leads to
  // "/x", which doesn't.
  const bool isInFolder = file->lexically_normal().string().starts_with(folder);
  // Aborting makes the fuzzer report the input as a crash. Returning false would look like an
  // ordinary rejected name.
  if (!isInFolder) std::abort();
  return true;
}

// Tags have no invalid form here: whatever the text contains, it counts as accepted.
bool ReadTags(Text text) {
  engine::TaggedText tagged;
  tagged.Parse(text);
  return true;
}
}  // namespace

// Parsers that take just the text are passed directly, and lambdas add further arguments or the
// conversion of dates. A pattern counts as accepted if formatting has changed it.
std::vector<FuzzTarget> ListFuzzTargets() {
  return {
      CreateTextTarget("link", ReadLink, {"vardimontsudoku://teamrace?eventid=15&from=mail&new"}),
      CreateTextTarget(
          "link to a season", seasons::LiveOpsDeeplink::Parse,
          {"vardimontsudoku://liveops?eventtype=themed", "vardimontsudoku://universal?eventid=15"}),
      CreateTextTarget("date", [](Text text) { return ConvertDate(base::ParseIsoDate(text)); },
                       {"2026-01-31T10:05:00.25Z", "2026-01-31T10:05:00+05:30"}),
      CreateTextTarget("date as a number", ReadDateNumber,
                       {"1773136800", "20260310100000", "-8584284700848275834"}),
      CreateTextTarget("date as ticks",
                       [](Text text) { return ConvertDate(base::ParseTicks(text, base::DateKind::Utc)); },
                       {"639087336000000000"}),
      CreateTextTarget("date as a file time",
                       [](Text text) { return ConvertDate(base::FromFileTimeString(text)); },
                       {"134176104000000000"}),
      CreateTextTarget("date of an import",
                       [](Text text) { return ConvertDate(migration::ParseOldDate(text, '-')); },
                       {"03-03-2026"}),
      CreateTextTarget("month", [](Text text) { return ConvertDate(daily::FromDateStringBackend(text)); },
                       {"12_2025"}),
      CreateTextTarget("version of a pack", seasons::ParseVersion, {"2026-02-16T00:48:19Z"}),
      CreateTextTarget("version", [](Text text) { return base::CompareVersions("6.0.0", text) > 0; },
                       {"6.0.12"}),
      CreateTextTarget("name of a file", ReadFileName, {"awards/cups/03/thumbnail"}),
      CreateTextTarget("Base64", base::FromBase64, {"B83lMQUIAwkD"}),
      CreateTextTarget("colour", base::Colour::Parse, {"#7550A6", "#7550A680"}),
      CreateTextTarget("anchors", engine::ParseAnchors, {"top fill", "0 0.5 1 0.5"}),
      CreateTextTarget("curve", engine::ParseCurve, {"0.25 0.1 0.25 1"}),
      CreateTextTarget("pattern", [](Text text) { return base::Format(text, 1234567, -0.5, "Ada") != text; },
                       {"{0:#,0} {0:D2} {0:X2} {0:N0} {1:0.##} {1:00} {{{2}}}"}),
      CreateTextTarget("tags", ReadTags,
                       {"<b>Win</b> <#FF0000><size=12>3</size></color> <alpha=#80><mspace=8>games"}),
  };
}

}  // namespace fuzz
