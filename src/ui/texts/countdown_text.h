// The time that is left, in its two largest units: "2d 05h", "1h 01m", "59m 59s".
//
//   <Countdown text="#time" units="liveops_active_timer_"/>
//
//   _countdown->Start([this] { return _end - _clock.Now(); }, [this] { OnTimeOver(); });
//
// The owner says what is left, so the clock is the owner's too: the device's, or that of a server.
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
  std::string Day, Hour, Minute, Second;  // as they are shown
  bool IsArabic = false;

  // The texts of `prefix` + "d", "h", "m" and "s"; those of a type first, when one is named.
  static TimeUnits Read(const LocalizationController& localization, std::string_view prefix,
                        std::string_view type = {});
};

// Empty for a time that is over.
std::string FormatCountdown(base::TimeSpan left, const TimeUnits& units);

// Keeps a text up to date while its node is active, and follows the language.
class Countdown final : public engine::Component {
 public:
  // text, units (the prefix of their keys; the game has its own), endsAt (seconds left that count as over),
  // hidesAtEnd
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnEnable() override { Show(); }
  void OnUpdate() override { Step(); }

  // Shows its node. `onEnd` runs once; inside this call when the time is over already.
  void Start(std::function<base::TimeSpan()> left, std::function<void()> onEnd = {});
  void Stop(bool andHide = false);  // the text stays
  bool IsRunning() const { return _left != nullptr; }
  // For units that a pack brought: the type of its texts. Before Start.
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
  std::optional<std::int64_t> _shown;  // in steps of the smaller unit, as seconds
};

}  // namespace ui
