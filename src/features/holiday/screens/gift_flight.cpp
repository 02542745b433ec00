#include "features/holiday/screens/gift_flight.h"

#include "engine/motion/animate.h"
#include "engine/scene/fields.h"

namespace holiday {

namespace {
// Times are in seconds at a speed of 1.
template <class Value>
struct FlightKey {
  float start, duration;
  Value targetValue;
};

constexpr FlightKey<base::Vec2> FlightScales[]{
    {0, 0.10f, {1.28f, 1.28f}},     {0.10f, 0.05f, {0.85f, 0.85f}}, {0.15f, 0.03f, {0.8f, 1.14f}},
    {0.18f, 0.07f, {1, 1}},         {0.25f, 0.05f, {0.8f, 1.14f}},  {0.30f, 0.05f, {1.15f, 0.83f}},
    {0.35f, 0.10f, {1.39f, 2.08f}}, {0.45f, 0.05f, {2, 2}},         {0.50f, 0.13f, {2.29f, 1.78f}},
    {0.63f, 0.03f, {1, 1}},         {0.66f, 0.04f, {2.34f, 2.28f}}, {0.81f, 0.02f, {2.74f, 2.71f}},
    {0.83f, 0.03f, {3.13f, 2.5f}},  {0.86f, 0.05f, {3.34f, 2.48f}}};
constexpr FlightKey<float> FlightAngles[]{
    {0, 0.10f, 10},         {0.10f, 0.05f, 0},      {0.50f, 0.03f, -8.74f}, {0.53f, 0.04f, 9.7f},
    {0.57f, 0.03f, -8.74f}, {0.60f, 0.03f, -4.37f}, {0.63f, 0.03f, 0}};
// Vertical movements as a fraction of the gift's height. The gift crouches, flies to the target, and then
// hops there until it bursts.
constexpr FlightKey<float> Crouch{0.10f, 0.05f, -0.15f};
constexpr FlightKey<float> FlightHops[]{{0.25f, 0.10f, -0.24f},
                                        {0.35f, 0.10f, 0.69f},
                                        {0.45f, 0.05f, -0.36f},
                                        {0.66f, 0.04f, 0.77f},
                                        {0.70f, 0.10f, 0.32f}};
constexpr float FlyStart = 0.15f, FlyDuration = 0.10f;
constexpr float BurstStart = 0.70f, BurstFadeDuration = 0.10f;

void InsertScalesAndTurns(engine::Sequence& sequence, engine::Node& gift, float timeScale) {
  for (const auto& key : FlightScales)
    sequence.Insert(key.start * timeScale, engine::ScaleTo(gift, key.targetValue, key.duration * timeScale));
  for (const auto& key : FlightAngles)
    sequence.Insert(key.start * timeScale, engine::RotateTo(gift, key.targetValue, key.duration * timeScale,
                                                            engine::Turn::ShortWay));
}

void InsertVerticalMove(engine::Sequence& sequence, engine::Node& gift, const FlightKey<float>& move,
                        float timeScale) {
  const float height = move.targetValue * gift.Size().y;
  sequence.Insert(move.start * timeScale,
                  engine::MoveYTo(gift, height, move.duration * timeScale).SetRelative());
}
}  // namespace

void EventPreparationGiftBoxAnimation::Describe(engine::Fields& fields) {
  fields("graphic", _graphics);
  fields("speed", _speed);
}

void EventPreparationGiftBoxAnimation::ResetColor() {
  for (const auto& graphic : _graphics) graphic->SetColour(base::Colour::White());
}

engine::Sequence EventPreparationGiftBoxAnimation::GetSequence(const engine::Node& target,
                                                               ui::ParticleEffect& burst) {
  engine::Node& gift = node();
  const float timeScale = 1 / _speed;
  engine::Sequence sequence = engine::MakeSequence(*this);
  InsertScalesAndTurns(sequence, gift, timeScale);
  InsertVerticalMove(sequence, gift, Crouch, timeScale);
  sequence.Insert(FlyStart * timeScale,
                  engine::MoveWorldTo(gift, target.WorldPosition(), FlyDuration * timeScale));
  for (const FlightKey<float>& hop : FlightHops) InsertVerticalMove(sequence, gift, hop, timeScale);
  const auto playBurst = [&gift, &burst] {
    burst.node().SetWorldPosition(gift.WorldPosition());
    burst.Play();
  };
  sequence.InsertCallback(BurstStart * timeScale, playBurst);
  for (const auto& graphic : _graphics)
    sequence.Insert(BurstStart * timeScale, engine::FadeTo(*graphic, 0, BurstFadeDuration * timeScale));
  return sequence;
}

}  // namespace holiday
