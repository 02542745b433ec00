#include <cmath>
#include <numbers>

#include "engine/motion/tween.h"

namespace engine {

namespace {
// The families of easing functions, in the order of the enum Ease.
enum class Family { Sine, Quad, Cubic, Quart, Expo, Circ, Back };
// The forms of each easing function, in the same order.
enum class Form { In, Out, InOut };
constexpr int FormCount = 3;

// Returns the "In" form of an easing function, which starts slowly. The "Out" and "InOut" forms are mirrored
// versions of it.
float EaseIn(Family family, float t, float overshoot) {
  switch (family) {
    case Family::Sine:
      return 1 - std::cos(t * std::numbers::pi_v<float> / 2);
    case Family::Quad:
      return t * t;
    case Family::Cubic:
      return t * t * t;
    case Family::Quart:
      return t * t * t * t;
    case Family::Expo:
      return std::exp2(10 * (t - 1));
    case Family::Circ:
      return 1 - std::sqrt(1 - t * t);
    default:  // Back
      return t * t * ((overshoot + 1) * t - overshoot);
  }
}
}  // namespace

float Evaluate(Ease ease, float time, float overshoot) {
  if (time <= 0) return 0;
  if (time >= 1) return 1;
  if (ease == Ease::Linear) return time;
  const int index = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
  const auto family = static_cast<Family>(index / FormCount);
  const auto form = static_cast<Form>(index % FormCount);
  if (form == Form::In) return EaseIn(family, time, overshoot);
  if (form == Form::Out) return 1 - EaseIn(family, 1 - time, overshoot);
  const bool isFirstHalf = time < 0.5f;
  return isFirstHalf ? EaseIn(family, 2 * time, overshoot) / 2
                     : 1 - EaseIn(family, 2 - 2 * time, overshoot) / 2;
}

}  // namespace engine
