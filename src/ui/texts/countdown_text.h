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

  // Reads the texts with the keys `prefix` + "d", "h", "m" and "s". If `type` is given, texts of features
  // with this type are preferred.
  static TimeUnits Read(const LocalizationController& localization, std::string_view prefix,
                        std::string_view type = {});
};

// Returns an empty string if the time is negative.
std::string FormatCountdown(base::TimeSpan left, const TimeUnits& units);

// Updates a text with the remaining time while its node is active. Also adapts it to the language.
class Countdown final : public engine::Component {
 public:
  // Fields: text, units (the prefix of the text keys, by default the game's own), endsAt (the remaining
  // seconds at which the countdown ends), hidesAtEnd
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnEnable() override { Show(); }
  void OnUpdate() override { Step(); }

  // Activates its node. Calls `onEnd` once, and immediately if the time is already over.
  void Start(std::function<base::TimeSpan()> left, std::function<void()> onEnd = {});
  void Stop(bool andHide = false);  // the text stays unchanged
  bool IsRunning() const { return _left != nullptr; }
  // For units from a pack, whose texts have this type. Call it before Start.
  void SetUnits(std::string prefix, std::string type = {});

 private:
  void ReadUnits();
  base::TimeSpan Show();
  void Step();

  base::Ref<engine::Text> _text;
  std::string _prefix = "common_timer_";
  std::string _type;
  float _endsAt = 0;
  bool _hidesAtEnd = false;

  TimeUnits _units;
  std::function<base::TimeSpan()> _left;
  std::function<void()> _onEnd;
  // The displayed time in seconds, rounded down to the smaller unit.
  std::optional<std::int64_t> _shown;
};

}  // namespace ui
