#include "ui/texts/countdown_text.h"

#include <array>

#include "base/text.h"
#include "engine/text/text.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"

namespace ui {

namespace {
struct CountdownPeriod {
  std::int64_t large, small;  // in seconds
  std::string TimeUnits::*largeText;
  std::string TimeUnits::*smallText;
};
constexpr std::array CountdownPeriods{CountdownPeriod{86400, 3600, &TimeUnits::Day, &TimeUnits::Hour},
                                      CountdownPeriod{3600, 60, &TimeUnits::Hour, &TimeUnits::Minute},
                                      CountdownPeriod{60, 1, &TimeUnits::Minute, &TimeUnits::Second}};

const CountdownPeriod& PeriodOf(std::int64_t seconds) {
  for (const CountdownPeriod& period : CountdownPeriods)
    if (seconds >= period.large) return period;
  return CountdownPeriods.back();
}

// Returns the remaining seconds, rounded down to the smaller displayed unit, or −1 if the time is over.
std::int64_t ShownSeconds(base::TimeSpan left) {
  if (left.ticks < 0) return -1;
  const std::int64_t seconds = left.ticks / base::TimeSpan::PerSecond;
  return seconds - seconds % PeriodOf(seconds).small;
}
}  // namespace

TimeUnits TimeUnits::Read(const LocalizationController& localization, std::string_view prefix,
                          std::string_view type) {
  const auto unit = [&](const char* name) {
    const std::string key = std::string(prefix) + name;
    const std::string text =
        type.empty() ? localization.GetValueByKey(key) : localization.GetValueByKey(key, type, true);
    return ForDisplay(localization, text);
  };
  return {unit("d"), unit("h"), unit("m"), unit("s"), localization.IsArabic()};
}

std::string FormatCountdown(base::TimeSpan left, const TimeUnits& units) {
  const std::int64_t seconds = ShownSeconds(left);
  if (seconds < 0) return {};
  const CountdownPeriod& period = PeriodOf(seconds);
  const std::string large = std::to_string(seconds / period.large);
  const std::string small = base::Format("{0:00}", seconds % period.large / period.small);
  if (!units.IsArabic) return large + units.*period.largeText + " " + small + units.*period.smallText;
  return units.*period.smallText + ForDisplay(small) + " " + units.*period.largeText + ForDisplay(large);
}

// --- Countdown

void Countdown::Describe(engine::Fields& fields) {
  fields("text", _text);
  fields("units", _prefix);
  fields("endsAt", _endsAt);
  fields("hidesAtEnd", _hidesAtEnd);
}

void Countdown::OnCreate() {
  if (auto* localization = LocalizationController::Instance())
    Listen(localization->OnLanguageChange, [this] {
      ReadUnits();
      Show();
    });
}

void Countdown::SetUnits(std::string prefix, std::string type) {
  _prefix = std::move(prefix);
  _type = std::move(type);
}

void Countdown::ReadUnits() {
  if (const auto* localization = LocalizationController::Instance())
    _units = TimeUnits::Read(*localization, _prefix, _type);
  _shown.reset();
}

void Countdown::Start(std::function<base::TimeSpan()> left, std::function<void()> onEnd) {
  _left = std::move(left);
  _onEnd = std::move(onEnd);
  ReadUnits();
  node().SetActive(true);
  Step();
}

void Countdown::Stop(bool andHide) {
  _left = nullptr;
  _onEnd = nullptr;
  if (andHide) node().SetActive(false);
}

base::TimeSpan Countdown::Show() {
  if (!_left) return {};
  const base::TimeSpan left = _left();
  if (const auto seconds = ShownSeconds(left); std::exchange(_shown, seconds) != seconds)
    _text->SetText(FormatCountdown(left, _units));
  return left;
}

void Countdown::Step() {
  if (!_left || Show().TotalSeconds() > _endsAt) return;
  const auto onEnd = std::move(_onEnd);
  Stop(_hidesAtEnd);
  if (onEnd) onEnd();
}

}  // namespace ui
