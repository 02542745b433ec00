// Advances tweens and sequences along their timelines; see tween_pool.h.
#include <algorithm>

#include "engine/motion/tween_pool.h"

namespace engine {

// --- durations and times

Ticks TweenState::TotalDuration() const {
  // This check must come first. Without it, an endless tween of zero length would last Forever
  // instead of ending at once.
  if (duration == 0) return 0;
  return loops < 0 || duration >= Forever ? Forever : duration * loops;
}

float TweenState::ApplyEase(float progress) const {
  return hasCurve ? curve.At(progress) : Evaluate(ease, progress, overshoot);
}

Ticks TweenState::ToChildTime(Ticks elapsed) const {
  if (IsBackwardLoop(loop)) elapsed = duration - elapsed;
  const bool isLinear = !hasCurve && ease == Ease::Linear;
  // The linear case returns the exact ticks, because a detour through float would round long
  // times.
  if (isLinear || duration == 0 || duration >= Forever) return elapsed;
  const float eased =
      ApplyEase(static_cast<float>(static_cast<double>(elapsed) / static_cast<double>(duration)));
  // Curves and overshooting eases can leave the range from 0 to 1, so the clamp keeps children
  // within the loop. Adding 0.5 rounds to the nearest tick.
  return static_cast<Ticks>(std::clamp(eased, 0.0f, 1.0f) * static_cast<double>(duration) + 0.5);
}

static int GetLastLoop(const TweenState& tween) {
  return std::max(tween.loops, 1) - 1;
}

static float GetLoopProgress(const TweenState& tween, Ticks time, int loopIndex) {
  const bool isBeforeStart = time < 0;
  if (isBeforeStart) return 0;
  if (tween.duration == 0) return 1;
  const Ticks elapsed = time - loopIndex * tween.duration;
  return static_cast<float>(static_cast<double>(elapsed) / static_cast<double>(tween.duration));
}

// --- forwards, with callbacks

void Tweens::Impl::Play(TweenState& tween, Ticks time) {
  if (tween.IsOver() || time < tween.delay) return;
  if (!tween.hasBegun) {
    Begin(tween);
    if (tween.IsOver()) return;
  }
  if (tween.children)
    PlaySequence(tween, time - tween.delay);
  else
    PlayAnimation(tween, time - tween.delay);
}

void Tweens::Impl::Begin(TweenState& tween) {
  // Set before the callback runs, so that a Complete call inside it doesn't start the tween a
  // second time.
  tween.hasBegun = true;
  Notify(tween, &TweenCallbacks::start, "TweenStart");
}

// Reads the start value if it isn't known yet, and makes a relative target value absolute.
void Tweens::Impl::PrepareStartAndTarget(TweenState& tween) {
  if (!tween.hasStart) {
    tween.hasStart = true;
    RunCallback(tween, "TweenStart", [&] { tween.from = tween.action.get(); });
  }
  if (tween.isRelative) {
    // Cleared so that the offset is added only once, even if a sequence plays the tween again.
    // With a start of 10 and an offset of 5, the target stays 15.
    tween.isRelative = false;
    for (std::size_t i = 0; i < tween.from.size(); ++i) tween.action.to[i] += tween.from[i];
  }
}

static int FindCurrentLoop(const TweenState& tween, Ticks time) {
  const bool isPreviousLoopOver = time >= (tween.loop + 1) * tween.duration;
  // A long frame can skip whole loops: with a duration of 100, going from loop 0 to time 250 gives
  // loop 2. PlayAnimation treats a zero duration as the end and never gets here with it.
  return isPreviousLoopOver ? static_cast<int>(time / tween.duration) : tween.loop;
}

void Tweens::Impl::PlayAnimation(TweenState& tween, Ticks time) {
  const bool needsPreparation = tween.action.set && (!tween.hasStart || tween.isRelative);
  if (needsPreparation) {
    PrepareStartAndTarget(tween);
    if (tween.IsOver()) return;
  }
  const bool isAtEnd = time >= tween.TotalDuration();
  // At the end, a division would give one loop too many: 300 / 100 is 3, but the last of 3 loops
  // has index 2.
  const int loopIndex = isAtEnd ? GetLastLoop(tween) : FindCurrentLoop(tween, time);
  const float progress = isAtEnd ? 1 : GetLoopProgress(tween, time, loopIndex);
  ApplyValue(tween, loopIndex, progress);
  if (tween.IsOver()) return;
  Notify(tween, &TweenCallbacks::update, "TweenUpdate");
  if (tween.IsOver()) return;
  tween.loop = loopIndex;
  if (isAtEnd) Finish(tween);
}

void Tweens::Impl::Finish(TweenState& tween) {
  if (!tween.parent) return End(tween, Ending::Completed);
  // A child stays alive after its end, because its sequence may still rewind or repeat it.
  tween.isDone = true;
  Notify(tween, &TweenCallbacks::complete, "TweenComplete");
}

void Tweens::Impl::PlaySequence(TweenState& sequence, Ticks time) {
  time = std::min(time, sequence.TotalDuration());
  while (true) {
    // Each pass covers at most one loop, so that the children reach its end before the next loop
    // starts. With a duration of 100, a time of 250 takes passes of 100, 100 and 50.
    const Ticks elapsed = std::min(time - sequence.loop * sequence.duration, sequence.duration);
    const Ticks childTime = sequence.ToChildTime(elapsed);
    if (sequence.IsBackwardLoop(sequence.loop)) {
      SeekChildrenWithoutCallbacks(sequence, childTime);
    } else {
      // An ease may move back for a while, but children can't play backwards with callbacks. They
      // wait at the time they have reached.
      AdvanceChildrenWithCallbacks(sequence, std::max(childTime, sequence.children->time));
      if (sequence.IsOver()) return;
    }
    const bool isLoopOver = elapsed >= sequence.duration;
    // Without the check for zero, an endless sequence of zero length would never leave this loop.
    const bool isLastLoop = sequence.duration == 0 || sequence.loop + 1 == sequence.loops;
    if (isLoopOver && !isLastLoop) {
      StartNextLoop(sequence);
      continue;
    }
    Notify(sequence, &TweenCallbacks::update, "TweenUpdate");
    if (isLoopOver && !sequence.IsOver()) Finish(sequence);
    return;
  }
}

void Tweens::Impl::StartNextLoop(TweenState& sequence) {
  ++sequence.loop;
  if (sequence.IsBackwardLoop(sequence.loop)) return;
  // Rewind before resetting. ResetChildren sets the times of nested sequences to 0, so a later
  // seek would see no change and leave their values as they are.
  SeekChildrenWithoutCallbacks(sequence, 0);
  ResetChildren(sequence);
}

// Returns the time at which the tween or, in a sequence, one of its children starts or ends next. The time is
// measured on the tween's own timeline.
Ticks Tweens::Impl::FindNextStartOrEnd(const TweenState& tween) {
  if (tween.isDone) return Forever;
  if (!tween.hasBegun) return tween.delay;
  if (!tween.children) return tween.delay + tween.TotalDuration();
  // If the sequence has an ease or plays backwards, the times at which its children start and end can't be
  // calculated in advance. In that case, returns the end of the loop.
  const bool canPredictChildTimes =
      !tween.hasCurve && tween.ease == Ease::Linear && !tween.IsBackwardLoop(tween.loop);
  const Ticks loopEnd = tween.duration;
  const Ticks timeInLoop = canPredictChildTimes ? FindNextChildStartOrEnd(tween, loopEnd).time : loopEnd;
  return tween.delay + tween.loop * tween.duration + timeInLoop;
}

// If no child starts or ends by `latestTime`, returns null and `latestTime`.
Tweens::Impl::ChildStartOrEnd Tweens::Impl::FindNextChildStartOrEnd(const TweenState& sequence,
                                                                    Ticks latestTime) {
  ChildStartOrEnd next{.child = nullptr, .time = latestTime};
  for (const ChildTweens::Child& child : sequence.children->all) {
    const TweenState* childTween = Find(child.id);
    if (!childTween) continue;
    const Ticks time = child.start + FindNextStartOrEnd(*childTween);
    // A child at exactly `latestTime` still counts, hence the second condition. Among children
    // with equal times, the first in the list wins.
    const bool isFirst = time < next.time || (time == next.time && !next.child);
    if (isFirst) next = {.child = &child, .time = time};
  }
  return next;
}

// Plays one start or end at a time, earliest first, and then moves the children that are still
// running to `to`. Take A from 0 to 100, B from 100 to 200, and `to` = 150: A starts at 0 and ends
// at 100, B starts at 100, and finally B moves to 50 on its own timeline.
void Tweens::Impl::AdvanceChildrenWithCallbacks(TweenState& sequence, Ticks to) {
  while (true) {
    const ChildStartOrEnd next = FindNextChildStartOrEnd(sequence, to);
    if (!next.child) break;
    sequence.children->time = next.time;
    Play(*Find(next.child->id), next.time - next.child->start);
    if (sequence.IsOver()) return;
  }
  sequence.children->time = to;
  for (const ChildTweens::Child& child : sequence.children->all) {
    TweenState* childTween = Find(child.id);
    const bool isRunning = childTween && childTween->hasBegun && !childTween->isDone;
    if (!isRunning) continue;
    Play(*childTween, to - child.start);
    if (sequence.IsOver()) return;
  }
}

// --- forwards or backwards, without callbacks

void Tweens::Impl::ApplyValue(TweenState& tween, int loopIndex, float progress) {
  if (!tween.action.set) return;
  float easedProgress = tween.ApplyEase(tween.IsBackwardLoop(loopIndex) ? 1 - progress : progress);
  // Each loop continues where the previous one stopped. With a linear ease from 0 to 10, halfway
  // through loop 2 the progress is 2.5 and the value 25.
  if (tween.loopKind == LoopKind::Add) easedProgress += static_cast<float>(loopIndex);
  TweenAction::Numbers value = tween.action.to;
  // At progress 1 the target is used as it is, since the formula could miss it by a rounding
  // error.
  const bool isAtEndValue = easedProgress == 1;
  if (!isAtEndValue)
    for (std::size_t i = 0; i < value.size(); ++i)
      value[i] = tween.from[i] + (tween.action.to[i] - tween.from[i]) * easedProgress;
  RunCallback(tween, "TweenStep", [&] { tween.action.set(value, easedProgress); });
}

static int FindLoopAt(const TweenState& tween, Ticks time) {
  const bool isBeforeStart = time < 0;
  if (isBeforeStart) return 0;
  const int lastLoop = GetLastLoop(tween);
  return tween.duration > 0 ? std::min(static_cast<int>(time / tween.duration), lastLoop) : lastLoop;
}

void Tweens::Impl::SeekTo(TweenState& tween, Ticks time) {
  const int loopIndex = FindLoopAt(tween, time);
  if (tween.children) {
    // ToChildTime reads the current loop to find its direction, so set it first.
    tween.loop = loopIndex;
    const Ticks elapsedInLoop = std::max(time, Ticks{0}) - loopIndex * tween.duration;
    SeekChildrenWithoutCallbacks(tween, tween.ToChildTime(elapsedInLoop));
  } else if (tween.hasStart) {
    ApplyValue(tween, loopIndex, GetLoopProgress(tween, time, loopIndex));
  }
}

void Tweens::Impl::SeekChildrenWithoutCallbacks(TweenState& sequence, Ticks to) {
  const Ticks from = std::exchange(sequence.children->time, to);
  if (from == to) return;
  const bool isBackwards = to < from;
  const auto& children = sequence.children->all;
  for (std::size_t i = 0; i < children.size(); ++i) {
    // When moving backwards, update the last child first. Otherwise, a value that several children change
    // wouldn't return to its earlier state.
    const ChildTweens::Child& child = children[isBackwards ? children.size() - 1 - i : i];
    TweenState* childTween = Find(child.id);
    if (!childTween) continue;
    const Ticks childBegin = child.start + childTween->delay;
    const Ticks childEnd = childBegin + childTween->TotalDuration();
    // Only children whose time span touches the range that is crossed need an update. When moving
    // from 200 back to 50, a child from 0 to 40 is skipped. One from 60 to 120 gets 50 − 60 = −10,
    // which SeekTo treats as its start.
    const bool isAffected = childBegin <= std::max(from, to) && childEnd >= std::min(from, to);
    if (isAffected) SeekTo(*childTween, std::min(to, childEnd) - childBegin);
  }
}

void Tweens::Impl::ResetChildren(TweenState& sequence) {
  for (const ChildTweens::Child& child : sequence.children->all) {
    TweenState* childTween = Find(child.id);
    if (!childTween) continue;
    childTween->hasBegun = childTween->isDone = false;
    // FindCurrentLoop never goes back to an earlier loop, so an old index would give a negative
    // progress in the next run. The start value is kept, so that each run begins from the same
    // value.
    childTween->loop = 0;
    if (!childTween->children) continue;
    childTween->children->time = 0;
    ResetChildren(*childTween);
  }
}

// --- completion

void Tweens::Impl::Complete(TweenState& tween) {
  if (tween.IsOver()) return;
  const BusyScope busyScope(*this);
  const bool isEndless = tween.TotalDuration() >= Forever;
  // An endless tween has no end to jump to, so it is killed without its complete callback.
  if (isEndless)
    End(tween, Ending::Killed);
  else if (tween.children)
    CompleteSequence(tween);
  else
    Play(tween, tween.delay + tween.TotalDuration());
}

void Tweens::Impl::CompleteSequence(TweenState& sequence) {
  if (!sequence.hasBegun) Begin(sequence);
  if (sequence.IsOver()) return;
  // Call the remaining callbacks of the current loop. Those of later loops are skipped.
  const bool doesLoopCallCallbacks = !sequence.IsBackwardLoop(sequence.loop);
  if (doesLoopCallCallbacks) AdvanceChildrenWithCallbacks(sequence, sequence.duration);
  if (sequence.IsOver()) return;
  SeekToEndOfLastLoop(sequence);
  Notify(sequence, &TweenCallbacks::update, "TweenUpdate");
  if (!sequence.IsOver()) Finish(sequence);
}

void Tweens::Impl::SeekToEndOfLastLoop(TweenState& sequence) {
  sequence.loop = GetLastLoop(sequence);
  // With 2 loops back and forth, the last loop has index 1 and runs backwards, so the children
  // finish at their beginning. With 3 loops, they finish at the full duration.
  const Ticks endPosition = sequence.IsBackwardLoop(sequence.loop) ? 0 : sequence.duration;
  SeekChildrenWithoutCallbacks(sequence, endPosition);
}

}  // namespace engine
