// How tweens and sequences move along their lines; see tween_pool.h.
#include <algorithm>

#include "engine/motion/tween_pool.h"

namespace engine {

// --- lengths and clocks

Ticks TweenState::Length() const {
  if (duration == 0) return 0;
  return loops < 0 || duration >= Forever ? Forever : duration * loops;
}

float TweenState::Bend(float way) const {
  return hasCurve ? curve.At(way) : Evaluate(ease, way, overshoot);
}

Ticks TweenState::Inside(Ticks way) const {
  if (GoesBack(loop)) way = duration - way;
  const bool isLinear = !hasCurve && ease == Ease::Linear;
  if (isLinear || duration == 0 || duration >= Forever) return way;
  const float bent = Bend(static_cast<float>(static_cast<double>(way) / static_cast<double>(duration)));
  return static_cast<Ticks>(std::clamp(bent, 0.0f, 1.0f) * static_cast<double>(duration) + 0.5);
}

// --- forward

bool Tweens::Impl::Play(TweenState& tween, Ticks time) {
  if (tween.IsOver() || time < tween.delay) return !tween.IsOver();
  if (!tween.hasBegun && !Begin(tween)) return false;
  return tween.isSequence ? PlaySequence(tween, time - tween.delay) : PlayValue(tween, time - tween.delay);
}

bool Tweens::Impl::Begin(TweenState& tween) {
  tween.hasBegun = true;
  return Tell(tween, &TweenCallbacks::start, "TweenStart");
}

bool Tweens::Impl::ReadStart(TweenState& tween) {
  if (!std::exchange(tween.hasStart, true))
    Try(tween, "TweenStart", [&] { tween.from = tween.action.get(); });
  if (std::exchange(tween.isRelative, false))
    for (std::size_t i = 0; i < tween.from.size(); ++i) tween.action.to[i] += tween.from[i];
  return !tween.IsOver();
}

bool Tweens::Impl::PlayValue(TweenState& tween, Ticks time) {
  if (tween.action.set && (!tween.hasStart || tween.isRelative) && !ReadStart(tween)) return false;
  const bool isAtEnd = time >= tween.Length();
  int pass = tween.loop;
  if (isAtEnd)
    pass = std::max(tween.loops, 1) - 1;
  else if (time >= (pass + 1) * tween.duration)
    pass = static_cast<int>(time / tween.duration);
  const double way =
      isAtEnd ? 1.0 : static_cast<double>(time - pass * tween.duration) / static_cast<double>(tween.duration);
  if (!Show(tween, pass, static_cast<float>(way))) return false;
  if (!Tell(tween, &TweenCallbacks::update, "TweenUpdate")) return false;
  tween.loop = pass;
  if (isAtEnd) Finish(tween);
  return !isAtEnd;
}

void Tweens::Impl::Finish(TweenState& tween) {
  if (!tween.parent) return End(tween, Ending::Completed);
  tween.isDone = true;
  Tell(tween, &TweenCallbacks::complete, "TweenComplete");
}

bool Tweens::Impl::PlaySequence(TweenState& sequence, Ticks time) {
  time = std::min(time, sequence.Length());
  while (true) {
    const Ticks way = std::min(time - sequence.loop * sequence.duration, sequence.duration);
    const Ticks inside = sequence.Inside(way);
    if (sequence.GoesBack(sequence.loop))
      PutChildren(sequence, inside);
    else if (!Advance(sequence, std::max(inside, sequence.inside)))
      return false;
    if (way < sequence.duration) return Tell(sequence, &TweenCallbacks::update, "TweenUpdate");

    if (sequence.duration == 0 || sequence.loop + 1 == sequence.loops) {
      if (Tell(sequence, &TweenCallbacks::update, "TweenUpdate")) Finish(sequence);
      return false;
    }
    ++sequence.loop;
    if (sequence.GoesBack(sequence.loop)) continue;
    PutChildren(sequence, 0);
    Forget(sequence);
  }
}

// When something next happens in a tween, on its own line.
Ticks Tweens::Impl::NextInstant(const TweenState& tween) {
  if (tween.isDone) return Forever;
  if (!tween.hasBegun) return tween.delay;
  if (!tween.isSequence) return tween.delay + tween.Length();
  Ticks next = tween.duration;
  // Inside a bent clock instants can't be foretold; there the end of the pass is the next thing.
  if (!tween.hasCurve && tween.ease == Ease::Linear && !tween.GoesBack(tween.loop))
    for (const TweenState::Child& child : tween.children)
      if (const TweenState* inner = Find(child.place))
        next = std::min(next, child.start + NextInstant(*inner));
  return tween.delay + tween.loop * tween.duration + next;
}

bool Tweens::Impl::Advance(TweenState& sequence, Ticks to) {
  const auto& children = sequence.children;
  while (true) {
    const TweenState::Child* first = nullptr;
    Ticks instant = to;
    for (const TweenState::Child& child : children) {
      const TweenState* inner = Find(child.place);
      if (!inner) continue;
      const Ticks next = child.start + NextInstant(*inner);
      if (next < instant || (next == instant && !first)) {
        first = &child;
        instant = next;
      }
    }
    if (!first) break;
    sequence.inside = instant;
    Play(*Find(first->place), instant - first->start);
    if (sequence.IsOver()) return false;
  }
  sequence.inside = to;
  for (const TweenState::Child& child : children) {
    TweenState* inner = Find(child.place);
    if (!inner || !inner->hasBegun || inner->isDone) continue;
    Play(*inner, to - child.start);
    if (sequence.IsOver()) return false;
  }
  return true;
}

// --- forward or backward, without callbacks

bool Tweens::Impl::Show(TweenState& tween, int pass, float way) {
  if (!tween.action.set) return true;
  float bent = tween.Bend(tween.GoesBack(pass) ? 1 - way : way);
  if (tween.loopKind == LoopKind::Add) bent += static_cast<float>(pass);
  TweenAction::Figures value = tween.action.to;
  if (bent != 1)
    for (std::size_t i = 0; i < value.size(); ++i)
      value[i] = tween.from[i] + (tween.action.to[i] - tween.from[i]) * bent;
  Try(tween, "TweenStep", [&] { tween.action.set(value, bent); });
  return !tween.IsOver();
}

void Tweens::Impl::Put(TweenState& tween, Ticks time) {
  const int last = std::max(tween.loops, 1) - 1;
  const int pass = time < 0             ? 0
                   : tween.duration > 0 ? std::min(static_cast<int>(time / tween.duration), last)
                                        : last;
  const Ticks way = std::max(time, Ticks{0}) - pass * tween.duration;
  if (tween.isSequence) {
    tween.loop = pass;
    PutChildren(tween, tween.Inside(way));
  } else if (tween.hasStart) {
    const double length = static_cast<double>(tween.duration);
    Show(tween, pass, length > 0 ? static_cast<float>(static_cast<double>(way) / length) : time < 0 ? 0 : 1);
  }
}

void Tweens::Impl::PutChildren(TweenState& sequence, Ticks to) {
  const Ticks from = std::exchange(sequence.inside, to);
  const auto& children = sequence.children;
  for (std::size_t i = 0; from != to && i < children.size(); ++i) {
    // Backward the last one is undone first, so that each value ends as it was at that instant.
    const TweenState::Child& child = children[to < from ? children.size() - 1 - i : i];
    TweenState* inner = Find(child.place);
    if (!inner) continue;
    const Ticks begin = child.start + inner->delay;
    const Ticks end = begin + inner->Length();
    if (begin <= std::max(from, to) && end >= std::min(from, to)) Put(*inner, std::min(to, end) - begin);
  }
}

void Tweens::Impl::Forget(TweenState& sequence) {
  for (const TweenState::Child& child : sequence.children) {
    TweenState* inner = Find(child.place);
    if (!inner) continue;
    inner->hasBegun = inner->isDone = false;
    inner->loop = 0;
    inner->inside = 0;
    if (inner->isSequence) Forget(*inner);
  }
}

// --- to the end at once

void Tweens::Impl::Complete(TweenState& tween) {
  if (tween.IsOver()) return;
  if (tween.Length() >= Forever) return End(tween, Ending::Killed);
  if (!tween.isSequence) {
    Play(tween, tween.delay + tween.Length());
    return;
  }
  if (!tween.hasBegun && !Begin(tween)) return;
  // What is still to come in this pass is told; more passes would only tell it again.
  if (!tween.GoesBack(tween.loop) && !Advance(tween, tween.duration)) return;
  tween.loop = std::max(tween.loops, 1) - 1;
  PutChildren(tween, tween.GoesBack(tween.loop) ? 0 : tween.duration);
  if (Tell(tween, &TweenCallbacks::update, "TweenUpdate")) Finish(tween);
}

}  // namespace engine
