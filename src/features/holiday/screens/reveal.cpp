// The whole reveal is one sequence that is created before it starts. The new items of all stages exist from
// the beginning, but are transparent at first.
#include "features/holiday/screens/reveal.h"

#include <algorithm>

#include "engine/motion/animate.h"
#include "features/events/screens/event_widgets.h"
#include "features/holiday/preparation_event.h"
#include "features/holiday/screens/gift_flight.h"

namespace holiday {

namespace {
constexpr float ItemAppearDelay = 0.5f;
constexpr float ItemTrailDuration = 0.85f;
constexpr float NextStageDuration = 0.4f;
}  // namespace

Reveal::Reveal(const RevealStage& stage, PreparationEvent& event, std::vector<AwardedLevel> levels)
    : _stage(stage),
      _event(event.Shared<PreparationEvent>()),
      _levels(std::move(levels)),
      _panel(GetDataForLevelsPanel(*event.SegmentBalance(), _levels.front().LevelIndex, /*isWin*/ false,
                                   /*needFullProgress*/ true)) {}

Reveal::~Reveal() {
  _sequence.Kill();
  if (_gift) _gift->node().Destroy();
}

void Reveal::InitLevelsPanel() {
  _stage.Panel->Configure(_panel.Stages, /*showsProgress*/ true);
  _stage.Panel->ForceScrollToIndex(_panel.Index);
}

void Reveal::Start(std::function<void()> onComplete) {
  CopyGift();
  _sequence = engine::MakeSequence(*_stage.Items);
  for (const AwardedLevel& awarded : _levels) {
    _sequence.AppendInterval(ItemAppearDelay).AppendCallback([this] { PlaceGift(); });
    if (_gift)
      _sequence.Append(
          _gift->GetSequence(_stage.Field->node(), _stage.Particles->GetGiftBoxParticleSystem()));
    AppendChanges(awarded.Level);
    AppendPanelStep(awarded);
  }
  _sequence.OnComplete(std::move(onComplete));
  _stage.Items->FixSortingOrder();
  _event->SetLastAwardedLevel(_levels.back().LevelIndex);
}

// --- gift

void Reveal::CopyGift() {
  const EventPreparationLevelItem* entry = _stage.Panel->GetItem(_panel.Index);
  if (!entry || !entry->GiftBox().Get<EventPreparationGiftBoxAnimation>()) return;
  engine::Node& copy = engine::CopyNode(entry->GiftBox(), _stage.Flight.Get());
  if (auto* wobble = copy.Get<events::CommonEventsGiftBox>()) wobble->SetEnabled(false);
  copy.SetActive(false);
  _gift = copy.Get<EventPreparationGiftBoxAnimation>();
}

void Reveal::PlaceGift() {
  _event->Ui().PlayAnimationSound();
  const EventPreparationLevelItem* entry = _stage.Panel->GetItem(_panel.Index);
  if (!entry || !_gift) return;
  engine::Node& copy = _gift->node();
  copy.SetActive(true);
  copy.SetWorldPosition(entry->GiftBox().WorldPosition());
  copy.SetRotation(entry->GiftBox().Rotation());
  copy.SetScale(1);
  _gift->ResetColor();
  entry->GiftBox().SetActive(false);
}

// --- scene

Reveal::Items Reveal::ShowTransparent(const ItemIds& ids) {
  const Items items = _stage.Items->ShowItems(ids);
  for (EventPreparationItem* item : items) item->Image().SetAlpha(0);
  return items;
}

// Items in FinalHideItemIds disappear without an animation. If the level changes nothing else, they disappear
// during the reveal, otherwise the next time the event screen opens.
void Reveal::AppendChanges(const LevelBalance& level) {
  EventPreparationItemsContainer& scene = *_stage.Items;
  const bool hides = !level.HideItemIds.empty();
  if (!hides && level.ShowItemIds.empty()) {
    _sequence.AppendCallback([&scene, ids = level.FinalHideItemIds] { scene.HideItems(ids); });
    _sequence.AppendCallback(scene.GetHideLightingStep(level.FinalHideItemIds));
    return;
  }
  const Items first = hides ? scene.GetItems(level.HideItemIds) : ShowTransparent(level.ShowItemIds);
  const auto lighting =
      hides ? scene.GetHideLightingTween(level.HideItemIds) : scene.GetShowLightingTween(level.ShowItemIds);
  AppendTrails(first);
  AppendEffects(first, lighting.has_value());
  for (EventPreparationItem* item : first)
    _sequence.Join(hides ? item->GetHideTween() : item->GetShowTween());
  if (lighting) _sequence.Join(*lighting);
  if (!hides) return;

  _sequence.AppendInterval(0);
  for (EventPreparationItem* item : ShowTransparent(level.ShowItemIds))
    _sequence.Join(item->GetReplaceTween());
  if (const auto replacing = scene.GetShowLightingTween(level.ShowItemIds)) _sequence.Join(*replacing);
}

// Reads the start and the end of the trail's path in each frame, because the device may be rotated during the
// animation.
void Reveal::AppendTrails(const Items& items) {
  const auto trails = _stage.Particles->GetTrailsParticleSystems(items.size());
  engine::Node& middle = _stage.Field->node();
  _sequence.AppendCallback([trails, &middle] {
    for (ui::ParticleEffect* trail : trails) {
      trail->node().SetWorldPosition(middle.WorldPosition());
      trail->Play();
    }
  });
  for (std::size_t i = 0; i < items.size(); ++i) {
    const auto fly = [trail = trails[i], item = items[i], &middle](float progress) {
      trail->node().SetWorldPosition(base::Lerp(middle.WorldPosition(), item->WorldMiddle(), progress));
    };
    if (!items[i]->IsLight()) _sequence.Join(engine::Animate(*trails[i], 0.0f, 1.0f, ItemTrailDuration, fly));
  }
  _sequence.AppendCallback([trails] {
    for (ui::ParticleEffect* trail : trails) trail->Stop();
  });
}

void Reveal::AppendEffects(const Items& items, bool changesLighting) {
  const bool glows = changesLighting || std::ranges::any_of(items, &EventPreparationItem::IsLight);
  _sequence.AppendCallback([&particles = *_stage.Particles, items, glows] {
    for (ui::ParticleEffect* sparkle : particles.GetItemsParticleSystems(items)) sparkle->Play();
    if (glows) particles.GetLightingParticleSystem().Play();
  });
}

// --- panel

void Reveal::AppendPanelStep(const AwardedLevel& shown) {
  const bool isLast = &shown == &_levels.back();
  if (isLast && _event->IsWin()) {
    _sequence.AppendCallback([this] { _stage.Panel->RunHideAnimation(); });
    return;
  }
  const int level = isLast ? _event->CurrentLevelIndex() : shown.LevelIndex + 1;
  _sequence.AppendCallback(
      [this, next = GetDataForLevelsPanel(*_event->SegmentBalance(), level, false, !isLast)] {
        _panel = next;
        _stage.Panel->RunScrollToAnimation(_panel.Index, NextStageDuration);
        _stage.Panel->UpdateLevelsData(_panel.Stages, NextStageDuration);
      });
  _sequence.AppendInterval(NextStageDuration);
}

}  // namespace holiday
