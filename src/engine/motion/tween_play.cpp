// Advances tweens and sequences along their timelines; see tween_pool.h.
#include <algorithm>

#include "engine/motion/tween_pool.h"

namespace engine {

// --- durations and times

Ticks TweenState::Length() const {
  if (duration == 0) return 0;
  return loops < 0 || duration >= Forever ? Forever : duration * loops;
}

float TweenState::ApplyEase(float progress) const {
  return hasCurve ? curve.At(progress) : Evaluate(ease, progress, overshoot);
}

Ticks TweenState::ToChildTime(Ticks elapsed) const {
  if (GoesBack(loop)) elapsed = duration - elapsed;
  const bool isLinear = !hasCurve && ease == Ease::Linear;
  if (isLinear || duration == 0 || duration >= Forever) return elapsed;
  const float eased =
      ApplyEase(static_cast<float>(static_cast<double>(elapsed) / static_cast<double>(duration)));
  return static_cast<Ticks>(std::clamp(eased, 0.0f, 1.0f) * static_cast<double>(duration) + 0.5);
}

// --- forwards, with callbacks

bool Tweens::Impl::Play(TweenState& tween, Ticks time) {
  if (tween.IsOver() || time < tween.delay) return !tween.IsOver();
  if (!tween.hasBegun && !Begin(tween)) return false;
  return tween.isSequence ? PlaySequence(tween, time - tween.delay) : PlayValue(tween, time - tween.delay);
}

bool Tweens::Impl::Begin(TweenState& tween) {
  tween.hasBegun = true;
  return Notify(tween, &TweenCallbacks::start, "TweenStart");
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
  const double progress =
      isAtEnd ? 1.0 : static_cast<double>(time - pass * tween.duration) / static_cast<double>(tween.duration);
  if (!Show(tween, pass, static_cast<float>(progress))) return false;
  if (!Notify(tween, &TweenCallbacks::update, "TweenUpdate")) return false;
  tween.loop = pass;
  if (isAtEnd) Finish(tween);
  return !isAtEnd;
}

void Tweens::Impl::Finish(TweenState& tween) {
  if (!tween.parent) return End(tween, Ending::Completed);
  tween.isDone = true;
  Notify(tween, &TweenCallbacks::complete, "TweenComplete");
}

bool Tweens::Impl::PlaySequence(TweenState& sequence, Ticks time) {
  time = std::min(time, sequence.Length());
  while (true) {
    const Ticks elapsed = std::min(time - sequence.loop * sequence.duration, sequence.duration);
    const Ticks inside = sequence.ToChildTime(elapsed);
    if (sequence.GoesBack(sequence.loop))
      SeekChildren(sequence, inside);
    else if (!Advance(sequence, std::max(inside, sequence.inside)))
      return false;
    if (elapsed < sequence.duration) return Notify(sequence, &TweenCallbacks::update, "TweenUpdate");

    if (sequence.duration == 0 || sequence.loop + 1 == sequence.loops) {
      if (Notify(sequence, &TweenCallbacks::update, "TweenUpdate")) Finish(sequence);
      return false;
    }
    ++sequence.loop;
    if (sequence.GoesBack(sequence.loop)) continue;
    SeekChildren(sequence, 0);
    ResetChildren(sequence);
  }
}

// Returns the time of the tween's next event, measured on its own timeline.
Ticks Tweens::Impl::NextEventTime(const TweenState& tween) {
  if (tween.isDone) return Forever;
  if (!tween.hasBegun) return tween.delay;
  if (!tween.isSequence) return tween.delay + tween.Length();
  Ticks next = tween.duration;
  // If the sequence has an ease or plays backwards, the times of the events inside it can't be calculated in
  // advance. In that case, the next event is the end of the loop.
  if (!tween.hasCurve && tween.ease == Ease::Linear && !tween.GoesBack(tween.loop))
    for (const TweenState::Child& child : tween.children)
      if (const TweenState* inner = Find(child.place))
        next = std::min(next, child.start + NextEventTime(*inner));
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
      const Ticks next = child.start + NextEventTime(*inner);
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

// --- forwards or backwards, without callbacks

bool Tweens::Impl::Show(TweenState& tween, int pass, float progress) {
  if (!tween.action.set) return true;
  float eased = tween.ApplyEase(tween.GoesBack(pass) ? 1 - progress : progress);
  if (tween.loopKind == LoopKind::Add) eased += static_cast<float>(pass);
  TweenAction::Figures value = tween.action.to;
  if (eased != 1)
    for (std::size_t i = 0; i < value.size(); ++i)
      value[i] = tween.from[i] + (tween.action.to[i] - tween.from[i]) * eased;
  Try(tween, "TweenStep", [&] { tween.action.set(value, eased); });
  return !tween.IsOver();
}

void Tweens::Impl::SeekTo(TweenState& tween, Ticks time) {
  const int last = std::max(tween.loops, 1) - 1;
  const int pass = time < 0             ? 0
                   : tween.duration > 0 ? std::min(static_cast<int>(time / tween.duration), last)
                                        : last;
  const Ticks elapsed = std::max(time, Ticks{0}) - pass * tween.duration;
  if (tween.isSequence) {
    tween.loop = pass;
    SeekChildren(tween, tween.ToChildTime(elapsed));
  } else if (tween.hasStart) {
    const double length = static_cast<double>(tween.duration);
    Show(tween, pass,
         length > 0 ? static_cast<float>(static_cast<double>(elapsed) / length)
         : time < 0 ? 0
                    : 1);
  }
}

void Tweens::Impl::SeekChildren(TweenState& sequence, Ticks to) {
  const Ticks from = std::exchange(sequence.inside, to);
  const auto& children = sequence.children;
  for (std::size_t i = 0; from != to && i < children.size(); ++i) {
    // When moving backwards, update the last child first. Otherwise, a value that several children change
    // wouldn't return to its earlier state.
    const TweenState::Child& child = children[to < from ? children.size() - 1 - i : i];
    TweenState* inner = Find(child.place);
    if (!inner) continue;
    const Ticks begin = child.start + inner->delay;
    const Ticks end = begin + inner->Length();
    if (begin <= std::max(from, to) && end >= std::min(from, to)) SeekTo(*inner, std::min(to, end) - begin);
  }
}

void Tweens::Impl::ResetChildren(TweenState& sequence) {
  for (const TweenState::Child& child : sequence.children) {
    TweenState* inner = Find(child.place);
    if (!inner) continue;
    inner->hasBegun = inner->isDone = false;
    inner->loop = 0;
    inner->inside = 0;
    if (inner->isSequence) ResetChildren(*inner);
  }
}

// --- completion

void Tweens::Impl::Complete(TweenState& tween) {
  if (tween.IsOver()) return;
  if (tween.Length() >= Forever) return End(tween, Ending::Killed);
  if (!tween.isSequence) {
    Play(tween, tween.delay + tween.Length());
    return;
  }
  if (!tween.hasBegun && !Begin(tween)) return;
  // Call the remaining callbacks of the current loop. Those of later loops are skipped.
  if (!tween.GoesBack(tween.loop) && !Advance(tween, tween.duration)) return;
  tween.loop = std::max(tween.loops, 1) - 1;
  SeekChildren(tween, tween.GoesBack(tween.loop) ? 0 : tween.duration);
  if (Notify(tween, &TweenCallbacks::update, "TweenUpdate")) Finish(tween);
}

}  // namespace engine
