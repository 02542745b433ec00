/*
 * Turns command-line arguments into StartOptions, driven by one table. Each entry of the table
 * holds an option's name, its value placeholders, its help text and the function that checks and
 * stores its value. ReadStartOptions() looks up each argument, joins as many of the following
 * arguments as the entry has placeholders, and passes the result to that function. The help text
 * comes from the same table, so a new option needs only a new entry. ReadCommandLine() adds the
 * output and the exit codes for a program.
 */
#include "app/start_options.h"

#include <cstdio>

#include "base/command_line.h"
#include "base/number_text.h"
#include "base/programs.h"
#include "base/text.h"
#include "base/time_utils.h"
#include "platform/simulated_device/device_script.h"
#include "ui/themes/palette.h"

namespace app {

namespace {
using Text = const std::string&;

// Leaves `number` unchanged if the text isn't a valid number of type T.
template <class T>
bool ParseNumber(Text text, T& number) {
  const auto read = base::ParseExactNumber<T>(text);
  if (read) number = *read;
  return read.has_value();
}

bool ParseDevice(StartOptions& options, Text name) {
  const engine::DeviceProfile* profile = engine::DeviceProfile::Find(name);
  if (profile) options.engine.device = *profile;
  return profile;
}

// The languages in config/languages.xml, which can't be read yet when the command line is parsed.
constexpr std::string_view Languages[]{"ar", "de", "en", "es", "fr", "hi", "ja", "ru"};

// The name is stored before it is checked, as in several other parsers here. The options are
// therefore meaningful only if parsing succeeds.
bool ParseLanguage(StartOptions& options, Text name) {
  options.engine.language = name;
  return std::ranges::count(Languages, name) > 0;
}

// emplace() creates the number that ParseNumber() then fills in. A well-formed number is still
// refused if no ui::ThemeState value with a name belongs to it. The cast is evaluated only after
// the number has been read.
bool ParseTheme(StartOptions& options, Text number) {
  return ParseNumber(number, options.theme.emplace()) &&
         !base::NameOf(static_cast<ui::ThemeState>(*options.theme)).empty();
}

// A time that isn't marked as UTC is refused, because it would leave open which time zone it
// refers to.
bool ParseStartTime(StartOptions& options, Text text) {
  options.engine.now = base::ParseIsoDate(text);
  return options.engine.now && options.engine.now->Kind() == base::DateKind::Utc;
}

// The limit applies in both directions and is itself allowed: an offset of 14 hours passes, while
// 14 hours and 30 minutes, ahead or behind, is refused.
bool ParseTimeZone(StartOptions& options, Text text) {
  constexpr double MaxHours = 14;
  options.utcOffset = base::ParseUtcOffset(text);
  return options.utcOffset && std::abs(options.utcOffset->ticks) <= base::TimeSpan::FromHours(MaxHours).ticks;
}

// The placeholders are more than help text: their number decides how many arguments the option
// consumes. "MODE DIFFICULTY" makes --start take two, and null makes a switch such as --offline
// take none. `parse` gets all values as one text, joined by spaces.
struct Option {
  const char* name;
  const char* placeholders;  // one for each value, separated by spaces; null if the option has no value
  const char* description;
  bool (*parse)(StartOptions& options, Text value);  // returns false if the value is invalid
};

// The parsers of the switches ignore their value and return the result of an assignment of true,
// which also reports success.
const std::array Options{
    Option{"--data", "DIR", "folder for the player's saved data",
           [](StartOptions& options, Text folder) {
             options.engine.dataFolder = folder;
             return !folder.empty();
           }},
    Option{"--device", "NAME", "device to simulate: phone, small-phone or tablet", ParseDevice},
    Option{"--landscape", nullptr, "turns a tablet sideways",
           [](StartOptions& options, Text) { return options.engine.isLandscape = true; }},
    Option{"--language", "xx", "language instead of the system language: ar, de, en, es, fr, hi, ja or ru",
           ParseLanguage},
    Option{"--theme", "N", "theme: 0 white, 1 sepia, 2 black, 3 colour", ParseTheme},
    Option{"--now", "TIME", "date and time at startup, such as 2026-01-31T10:00:00Z", ParseStartTime},
    Option{"--zone", "+HH:MM", "time zone, as the difference between local time and UTC", ParseTimeZone},
    Option{"--seed", "N", "seed for the random numbers; the same seed gives the same numbers",
           [](StartOptions& options, Text number) { return ParseNumber(number, options.engine.seed); }},
    Option{"--config", "FILE",
           "JSON file that changes the default configuration, or one of: holiday, ads, returning",
           [](StartOptions& options, Text file) {
             options.config = file;
             return platform::IsShippedScript(file) || base::FileExists(file);
           }},
    Option{"--server", "URL", "address of the servers to use instead of the simulated ones in the game",
           [](StartOptions& options, Text url) {
             options.server = url;
             return url.starts_with("http://") || url.starts_with("https://");
           }},
    Option{"--offline", nullptr, "starts without a network connection",
           [](StartOptions& options, Text) { return options.isOffline = true; }},
    Option{"--slow-device", nullptr,
           "simulates a slow device, on which files, pictures and responses take longer",
           [](StartOptions& options, Text) { return options.engine.isDeviceSlow = true; }},
    Option{"--start", "MODE DIFFICULTY", "opens a level immediately, for example: --start jigsaw hard",
           [](StartOptions& options, Text level) {
             // ParseLevelRequest() returns a text that is empty on success. It receives both words
             // at once, for example "jigsaw hard".
             return ParseLevelRequest(level, options.level.emplace()).empty();
           }},
    Option{"--offscreen", nullptr, "runs without a window",
           [](StartOptions& options, Text) { return options.engine.isOffscreen = true; }},
};

std::string ListOptions() {
  constexpr std::size_t DescriptionColumn = 28;
  std::string list = "Options:\n";
  for (const Option& option : Options) {
    std::string usage = std::string("  ") + option.name;
    if (option.placeholders) usage += std::string(" ") + option.placeholders;
    // Pads the usage so that the descriptions line up, but would also cut off a longer one. The
    // longest at present, "  --start MODE DIFFICULTY", has 25 characters and gets 3 spaces. A new
    // option with a longer usage needs a wider column.
    usage.resize(DescriptionColumn, ' ');
    list += usage + option.description + "\n";
  }
  return list;
}

const Option* FindOption(std::string_view name) {
  const auto option =
      std::ranges::find_if(Options, [&](const Option& candidate) { return candidate.name == name; });
  return option == Options.end() ? nullptr : &*option;
}

std::size_t CountValues(const Option& option) {
  return option.placeholders ? base::Split(option.placeholders, ' ').size() : 0;
}

// Joins the first `count` arguments. Returns std::nullopt if there are fewer.
std::optional<std::string> JoinValues(std::span<const char* const> arguments, std::size_t count) {
  // A count of 0 gives an empty text rather than std::nullopt, so a switch at the end of the
  // command line is accepted.
  if (arguments.size() < count) return std::nullopt;
  const auto values = arguments.first(count);
  return base::Join(std::vector<std::string>(values.begin(), values.end()), " ");
}
}  // namespace

bool ReadStartOptions(std::span<const char* const> arguments, StartOptions& options, std::string& error) {
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    const std::string name = arguments[i];
    const Option* option = FindOption(name);
    if (!option) {
      error = "unknown option " + name + "\n" + ListOptions();
      return false;
    }
    const std::size_t valueCount = CountValues(*option);
    const std::optional<std::string> value = JoinValues(arguments.subspan(i + 1), valueCount);
    if (!value || !option->parse(options, *value)) {
      error = "invalid value for " + name + ": '" + value.value_or("") + "'\n" + ListOptions();
      return false;
    }
    // Skips the values, and the loop then moves on to the next option. With "--start jigsaw hard
    // --offline", i goes from 0 to 2 here and to 3 in the loop, where --offline is. If an option
    // with a value is repeated, the later value replaces the earlier one.
    i += valueCount;
  }
  // A folder that the caller set beforehand is kept, as no option changes it.
  if (options.engine.assetsFolder.empty()) options.engine.assetsFolder = base::ProgramFolder() / "assets";
  return true;
}

std::optional<int> ReadCommandLine(int count, const char* const* arguments, StartOptions& options) {
  constexpr int BadOptions = 2;
  // Leaves out the program's name, so `count` must be at least 1.
  const std::span optionArguments(arguments + 1, arguments + count);
  // Must come before the parsing, which would refuse --help as an unknown option because it isn't
  // in the table.
  if (base::IsHelpRequested(optionArguments)) {
    std::fputs(ListOptions().c_str(), stdout);
    return 0;
  }
  std::string error;
  if (ReadStartOptions(optionArguments, options, error)) return std::nullopt;
  std::fputs(error.c_str(), stderr);
  return BadOptions;
}

}  // namespace app
