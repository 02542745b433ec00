#include "engine/motion/tween_pool.h"

#include <algorithm>
#include <stdexcept>

#include "engine/engine.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace engine {

namespace {
constexpr std::size_t ChunkSize = 256;
}  // namespace

// While somebody is at work, entries that ended stay as they are: their callbacks may be running.
struct Tweens::Impl::AtWork {
  explicit AtWork(Impl& pool) : pool(pool) { ++pool._workers; }
  ~AtWork() {
    if (pool._workers == 1) pool.Sweep();
    --pool._workers;
  }
  Impl& pool;
};

Ticks ToTicks(double seconds) {
  if (!(seconds > 0)) return 0;
  return seconds < 1e9 ? static_cast<Ticks>(seconds * 1e6 + 0.5) : Forever;
}

void TweenState::Tie(const base::Tracked& to) {
  if (std::find(ties.begin(), ties.begin() + tieCount, &to) != ties.begin() + tieCount) return;
  if (tieCount == ties.size()) throw std::logic_error("a tween that belongs to too many");
  ties[tieCount++] = to;
}

TweenState& Tweens::Impl::Make(Ticks duration) {
  if (_free.empty()) {
    const std::size_t first = _chunks.size() * ChunkSize;
    _chunks.push_back(std::make_unique<TweenState[]>(ChunkSize));
    for (std::size_t i = ChunkSize; i-- > 0;) {
      _chunks.back()[i].place = {static_cast<std::uint32_t>(first + i), 1};
      _free.push_back(static_cast<std::uint32_t>(first + i));
    }
  }
  const std::uint32_t index = _free.back();
  _free.pop_back();
  TweenState& tween = _chunks[index / ChunkSize][index % ChunkSize];
  tween.isAlive = true;
  tween.duration = duration;
  _standing.push_back(tween.place);
  return tween;
}

TweenState* Tweens::Impl::Find(TweenPlace place) {
  TweenState& tween = _chunks[place.index / ChunkSize][place.index % ChunkSize];
  if (tween.place.generation != place.generation) return nullptr;
  if (!tween.IsOrphan()) return &tween;
  End(tween, Ending::Silent);
  return nullptr;
}

void Tweens::Impl::Sweep() {
  // What is freed may hold things whose end ends other tweens, or starts some.
  while (!_ended.empty()) {
    const std::uint32_t index = _ended.back();
    _ended.pop_back();
    TweenState& tween = _chunks[index / ChunkSize][index % ChunkSize];
    const TweenState old = std::exchange(tween, TweenState{.place = tween.place});
    _free.push_back(index);
  }
}

void Tweens::Impl::Step(float scaled, float unscaled) {
  const AtWork work(*this);
  bool hasHoles = false;
  // What is made meanwhile begins in the next step.
  const std::size_t count = _standing.size();
  for (std::size_t i = 0; i < count; ++i) {
    TweenState* tween = Find(_standing[i]);
    if (!tween || tween->parent) {
      hasHoles = true;
      continue;
    }
    if (tween->isPaused) continue;
    tween->clock = tween->clock < 0 ? 0 : tween->clock + (tween->isUnscaled ? unscaled : scaled);
    Play(*tween, ToTicks(tween->clock));
  }
  if (!hasHoles) return;
  std::erase_if(_standing, [this](TweenPlace place) {
    const TweenState* tween = Find(place);
    return !tween || tween->parent;
  });
}

void Tweens::Impl::End(TweenState& tween, Ending ending) {
  if (!tween.isAlive) return;
  const AtWork work(*this);
  std::vector<TweenState*> all;
  const std::function<void(TweenState&)> collect = [&](TweenState& each) {
    for (const TweenState::Child& child : each.children) {
      TweenState& inner = _chunks[child.place.index / ChunkSize][child.place.index % ChunkSize];
      if (inner.place.generation == child.place.generation) collect(inner);
    }
    all.push_back(&each);
  };
  collect(tween);
  for (TweenState* each : all) {
    each->isAlive = false;
    ++each->place.generation;
    _ended.push_back(each->place.index);
  }
  if (ending == Ending::Completed) Tell(tween, &TweenCallbacks::complete, "TweenComplete");
  if (ending == Ending::Silent) return;
  for (TweenState* each : all) Tell(*each, &TweenCallbacks::kill, "TweenKill");
}

void Tweens::Impl::Fail(TweenState& tween, const char* hook) {
  // A step of a sequence often belongs to nobody by itself.
  const TweenState* named = &tween;
  while (!named->owner && !named->node && named->parent) named = named->parent;
  if (named->owner)
    ReportEscaped(*named->owner, hook);
  else
    ReportEscaped("Node." + std::string(hook) + " () (at " + (named->node ? named->node->Path() : "") +
                  ":0)");
  TweenState* outermost = &tween;
  while (outermost->parent) outermost = outermost->parent;
  End(*outermost, Ending::Killed);
}

bool Tweens::Impl::Tell(TweenState& tween, std::function<void()> TweenCallbacks::*callback,
                        const char* hook) {
  if (!tween.callbacks) return !tween.IsOver();
  std::function<void()>& place = (*tween.callbacks).*callback;
  if (!place) return !tween.IsOver();
  // Taken out while it runs: it may set another in its place, and never calls itself.
  std::function<void()> action = std::exchange(place, nullptr);
  Try(tween, hook, action);
  if (!place) place = std::move(action);
  return !tween.IsOver();
}

std::vector<TweenPlace> Tweens::Impl::Select(const std::function<bool(const TweenState&)>& matches) {
  const AtWork work(*this);
  std::vector<TweenPlace> found;
  const std::function<void(TweenPlace)> visit = [&](TweenPlace place) {
    TweenState* tween = Find(place);
    if (!tween) return;
    if (matches(*tween)) {
      found.push_back(place);
      return;
    }
    for (std::size_t i = 0; i < tween->children.size(); ++i) visit(tween->children[i].place);
  };
  for (std::size_t i = 0; i < _standing.size(); ++i)
    if (const TweenState* tween = Find(_standing[i]); tween && !tween->parent) visit(_standing[i]);
  return found;
}

std::size_t Tweens::Impl::CountRunning() {
  return Select([](const TweenState&) { return true; }).size();
}

}  // namespace engine
