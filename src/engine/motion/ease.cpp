#include <cmath>
#include <numbers>

#include "engine/motion/tween.h"

namespace engine {

namespace {
// Returns the "In" form of an ease, which starts slowly. The "Out" and "InOut" forms are mirrored versions of
// it. `family` counts the kinds of eases, such as Sine or Quad, in the order of the enum Ease.
float SlowStart(int family, float t, float overshoot) {
  switch (family) {
    case 0:
      return 1 - std::cos(t * std::numbers::pi_v<float> / 2);
    case 1:
      return t * t;
    case 2:
      return t * t * t;
    case 3:
      return t * t * t * t;
    case 4:
      return std::exp2(10 * (t - 1));
    case 5:
      return 1 - std::sqrt(1 - t * t);
    default:
      return t * t * ((overshoot + 1) * t - overshoot);
  }
}
}  // namespace

float Evaluate(Ease ease, float time, float overshoot) {
  if (time <= 0) return 0;
  if (time >= 1) return 1;
  if (ease == Ease::Linear) return time;
  const int index = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
  const int family = index / 3;
  switch (index % 3) {
    case 0:
      return SlowStart(family, time, overshoot);
    case 1:
      return 1 - SlowStart(family, 1 - time, overshoot);
    default:
      return time < 0.5f ? SlowStart(family, 2 * time, overshoot) / 2
                         : 1 - SlowStart(family, 2 - 2 * time, overshoot) / 2;
  }
}

}  // namespace engine
