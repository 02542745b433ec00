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

// While a BusyScope exists, ended tweens aren't deleted, because one of their callbacks may still be running.
struct Tweens::Impl::BusyScope {
  explicit BusyScope(Impl& pool) : pool(pool) { ++pool._busyScopes; }
  ~BusyScope() {
    if (pool._busyScopes == 1) pool.Sweep();
    --pool._busyScopes;
  }
  Impl& pool;
};

Ticks ToTicks(double seconds) {
  if (!(seconds > 0)) return 0;
  return seconds < 1e9 ? static_cast<Ticks>(seconds * 1e6 + 0.5) : Forever;
}

void TweenState::AddLink(const base::Tracked& to) {
  if (std::find(linkedObjects.begin(), linkedObjects.begin() + linkCount, &to) !=
      linkedObjects.begin() + linkCount)
    return;
  if (linkCount == linkedObjects.size()) throw std::logic_error("a tween is linked to too many objects");
  linkedObjects[linkCount++] = to;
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
  _topLevel.push_back(tween.place);
  return tween;
}

TweenState* Tweens::Impl::Find(TweenId place) {
  TweenState& tween = _chunks[place.index / ChunkSize][place.index % ChunkSize];
  if (tween.place.generation != place.generation) return nullptr;
  if (!tween.IsOrphan()) return &tween;
  End(tween, Ending::Silent);
  return nullptr;
}

void Tweens::Impl::Sweep() {
  // Deleting a tween destroys its callbacks and the objects they own. This may end or start other tweens.
  while (!_ended.empty()) {
    const std::uint32_t index = _ended.back();
    _ended.pop_back();
    TweenState& tween = _chunks[index / ChunkSize][index % ChunkSize];
    const TweenState old = std::exchange(tween, TweenState{.place = tween.place});
    _free.push_back(index);
  }
}

void Tweens::Impl::Step(float scaled, float unscaled) {
  const BusyScope work(*this);
  bool hasHoles = false;
  // Tweens that callbacks create during this step start in the next one.
  const std::size_t count = _topLevel.size();
  for (std::size_t i = 0; i < count; ++i) {
    TweenState* tween = Find(_topLevel[i]);
    if (!tween || tween->parent) {
      hasHoles = true;
      continue;
    }
    if (tween->isPaused) continue;
    tween->clock = tween->clock < 0 ? 0 : tween->clock + (tween->isUnscaled ? unscaled : scaled);
    Play(*tween, ToTicks(tween->clock));
  }
  if (!hasHoles) return;
  std::erase_if(_topLevel, [this](TweenId place) {
    const TweenState* tween = Find(place);
    return !tween || tween->parent;
  });
}

void Tweens::Impl::End(TweenState& tween, Ending ending) {
  if (!tween.isAlive) return;
  const BusyScope work(*this);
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
  if (ending == Ending::Completed) Notify(tween, &TweenCallbacks::complete, "TweenComplete");
  if (ending == Ending::Silent) return;
  for (TweenState* each : all) Notify(*each, &TweenCallbacks::kill, "TweenKill");
}

void Tweens::Impl::Fail(TweenState& tween, const char* hook) {
  // A tween inside a sequence often has no target of its own. In that case, log the target of the sequence.
  const TweenState* named = &tween;
  while (!named->owner && !named->node && named->parent) named = named->parent;
  if (named->owner)
    LogCurrentException(*named->owner, hook);
  else
    LogCurrentException("Node." + std::string(hook) + " () (at " + (named->node ? named->node->Path() : "") +
                        ":0)");
  TweenState* outermost = &tween;
  while (outermost->parent) outermost = outermost->parent;
  End(*outermost, Ending::Killed);
}

bool Tweens::Impl::Notify(TweenState& tween, std::function<void()> TweenCallbacks::*callback,
                          const char* hook) {
  if (!tween.callbacks) return !tween.IsOver();
  std::function<void()>& place = (*tween.callbacks).*callback;
  if (!place) return !tween.IsOver();
  // Move the callback out while it runs. It then can't call itself, but can set a new callback.
  std::function<void()> action = std::exchange(place, nullptr);
  Try(tween, hook, action);
  if (!place) place = std::move(action);
  return !tween.IsOver();
}

std::vector<TweenId> Tweens::Impl::Select(const std::function<bool(const TweenState&)>& matches) {
  const BusyScope work(*this);
  std::vector<TweenId> found;
  const std::function<void(TweenId)> visit = [&](TweenId place) {
    TweenState* tween = Find(place);
    if (!tween) return;
    if (matches(*tween)) {
      found.push_back(place);
      return;
    }
    for (std::size_t i = 0; i < tween->children.size(); ++i) visit(tween->children[i].place);
  };
  for (std::size_t i = 0; i < _topLevel.size(); ++i)
    if (const TweenState* tween = Find(_topLevel[i]); tween && !tween->parent) visit(_topLevel[i]);
  return found;
}

std::size_t Tweens::Impl::CountRunning() {
  return Select([](const TweenState&) { return true; }).size();
}

}  // namespace engine
