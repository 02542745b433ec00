// Displays the remaining time in its two largest units: "2d 05h", "1h 01m", "59m 59s".
//
//   <Countdown text="#time" units="liveops_active_timer_"/>
//
//   _countdown->Start([this] { return _end - _clock.Now(); }, [this] { OnTimeOver(); });
//
// The caller computes the remaining time, so it can use the device clock or a server clock.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "base/date_time.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace engine {
class Text;
}

namespace ui {

class LocalizationController;

struct TimeUnits {
  std::string Day, Hour, Minute, Second;  // as displayed, for example "d"
  bool IsArabic = false;

  // Reads the unit names from the localization keys `prefix` + "d", "h", "m" and "s". Strings that features
  // have added under `type` take precedence.
  static TimeUnits Read(const LocalizationController& localization, std::string_view prefix,
                        std::string_view type = {});
};

// Returns an empty string if the time is negative.
std::string FormatCountdown(base::TimeSpan timeLeft, const TimeUnits& units);

// Shows the remaining time in a label while the node is active, in the game's current language.
class Countdown final : public engine::Component {
 public:
  // Fields:
  //   text
  //   units: the prefix of the localization keys for the units, by default "common_timer_"
  //   endsAt: the countdown ends when this number of seconds remains
  //   hidesAtEnd
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnEnable() override { UpdateText(); }
  void OnUpdate() override { Update(); }

  // Activates the node and starts the countdown. Calls `onEnd` once when time is up, possibly immediately.
  void Start(std::function<base::TimeSpan()> timeLeft, std::function<void()> onEnd = {});
  void Stop(bool hidesNode = false);  // the text stays unchanged
  bool IsRunning() const { return _getTimeLeft != nullptr; }
  // Selects the localization keys for the unit names (see TimeUnits::Read).
  void SetUnits(std::string prefix, std::string type = {});

 private:
  void ReadUnits();
  base::TimeSpan UpdateText();
  void Update();

  base::Ref<engine::Text> _text;
  std::string _prefix = "common_timer_";
  std::string _type;
  float _endSeconds = 0;
  bool _hidesAtEnd = false;

  TimeUnits _units;
  std::function<base::TimeSpan()> _getTimeLeft;
  std::function<void()> _onEnd;
  // The displayed time in seconds, rounded down to the smaller of the two displayed units.
  std::optional<std::int64_t> _shownSeconds;
};

}  // namespace ui
