// The animation is a single sequence for all stages, which is complete before it starts playing. Therefore,
// the new items of all stages already exist at that time, but they are transparent until their stage is
// shown.
#include "features/holiday/screens/reveal.h"

#include <algorithm>

#include "engine/motion/animate.h"
#include "features/events/screens/gift_box.h"
#include "features/holiday/preparation_event.h"
#include "features/holiday/screens/gift_flight.h"

namespace holiday {

namespace {
constexpr float ItemAppearDelay = 0.5f;
constexpr float ItemTrailDuration = 0.85f;
constexpr float NextStageDuration = 0.4f;
}  // namespace

Reveal::Reveal(const RevealParts& parts, PreparationEvent& event, std::vector<AwardedLevel> levels)
    : _parts(parts),
      _event(event.Shared<PreparationEvent>()),
      _newlyWonLevels(std::move(levels)),
      _panelData(GetDataForLevelsPanel(*event.SegmentBalance(), _newlyWonLevels.front().LevelIndex,
                                       /*isEventWon*/ false,
                                       /*isCurrentStageWon*/ true)) {
  _parts.Panel->Configure(_panelData.Stages, /*showsProgress*/ true);
  _parts.Panel->ForceScrollToIndex(_panelData.Index);
}

Reveal::~Reveal() {
  _sequence.Kill();
  if (_flyingGift) _flyingGift->node().Destroy();
}

void Reveal::Start(std::function<void()> onComplete) {
  _wasStarted = true;
  CreateFlyingGift();
  _sequence = engine::MakeSequence(*_parts.Items);
  for (const AwardedLevel& awarded : _newlyWonLevels) {
    _sequence.AppendInterval(ItemAppearDelay).AppendCallback([this] { PlaySoundAndShowFlyingGift(); });
    if (_flyingGift)
      _sequence.Append(
          _flyingGift->GetSequence(_parts.Field->node(), _parts.Particles->GetGiftBoxParticleSystem()));
    AppendSceneChanges(awarded.Level);
    AppendPanelChange(awarded);
  }
  _sequence.OnComplete(std::move(onComplete));
  _parts.Items->FixSortingOrder();
  _event->SetLastAwardedLevel(_newlyWonLevels.back().LevelIndex);
}

// --- gift

void Reveal::CreateFlyingGift() {
  const EventPreparationLevelItem* levelItem = _parts.Panel->GetItem(_panelData.Index);
  if (!levelItem || !levelItem->GiftBox().Get<EventPreparationGiftBoxAnimation>()) return;
  engine::Node& giftCopy = engine::CopyNode(levelItem->GiftBox(), _parts.FlyingGiftParent.Get());
  if (auto* wobbleAnimation = giftCopy.Get<events::CommonEventsGiftBox>()) wobbleAnimation->SetEnabled(false);
  giftCopy.SetActive(false);
  _flyingGift = giftCopy.Get<EventPreparationGiftBoxAnimation>();
}

void Reveal::PlaySoundAndShowFlyingGift() {
  _event->Ui().PlayAnimationSound();
  const EventPreparationLevelItem* levelItem = _parts.Panel->GetItem(_panelData.Index);
  if (!levelItem || !_flyingGift) return;
  engine::Node& giftCopy = _flyingGift->node();
  giftCopy.SetActive(true);
  giftCopy.SetWorldPosition(levelItem->GiftBox().WorldPosition());
  giftCopy.SetRotation(levelItem->GiftBox().Rotation());
  giftCopy.SetScale(1);
  _flyingGift->ResetColor();
  levelItem->GiftBox().SetActive(false);
}

// --- scene

Reveal::Items Reveal::ShowTransparentItems(const ItemIds& ids) {
  const Items items = _parts.Items->ShowItems(ids);
  for (EventPreparationItem* item : items) item->Image().SetAlpha(0);
  return items;
}

// The items in FinalHideItemIds disappear without an animation, and only if the level doesn't change any
// other items. If it does, they stay visible until the event screen is opened again.
void Reveal::AppendSceneChanges(const LevelBalance& wonLevel) {
  if (!wonLevel.HideItemIds.empty()) {
    AppendHiding(wonLevel.HideItemIds);
    AppendReplacement(wonLevel.ShowItemIds);
  } else if (!wonLevel.ShowItemIds.empty()) {
    AppendShowing(wonLevel.ShowItemIds);
  } else {
    AppendInstantHiding(wonLevel.FinalHideItemIds);
  }
}

void Reveal::AppendHiding(const ItemIds& ids) {
  const Items items = _parts.Items->GetItems(ids);
  const auto lightingTween = _parts.Items->GetHideLightingTween(ids);
  AppendTrails(items);
  AppendEffects(items, lightingTween.has_value());
  for (EventPreparationItem* item : items) _sequence.Join(item->GetHideTween());
  if (lightingTween) _sequence.Join(*lightingTween);
}

// Shows the items that replace those that were just hidden.
void Reveal::AppendReplacement(const ItemIds& ids) {
  _sequence.AppendInterval(0);
  for (EventPreparationItem* item : ShowTransparentItems(ids)) _sequence.Join(item->GetReplaceTween());
  if (const auto lightingTween = _parts.Items->GetShowLightingTween(ids)) _sequence.Join(*lightingTween);
}

void Reveal::AppendShowing(const ItemIds& ids) {
  const Items items = ShowTransparentItems(ids);
  const auto lightingTween = _parts.Items->GetShowLightingTween(ids);
  AppendTrails(items);
  AppendEffects(items, lightingTween.has_value());
  for (EventPreparationItem* item : items) _sequence.Join(item->GetShowTween());
  if (lightingTween) _sequence.Join(*lightingTween);
}

void Reveal::AppendInstantHiding(const ItemIds& ids) {
  _sequence.AppendCallback([&scene = *_parts.Items, ids] { scene.HideItems(ids); });
  _sequence.AppendCallback(_parts.Items->GetHideLightingCallback(ids));
}

// Reads the start and the end of the trail's path in each frame, because the device may be rotated during the
// animation.
void Reveal::AppendTrails(const Items& items) {
  const auto trails = _parts.Particles->GetTrailsParticleSystems(items.size());
  engine::Node& trailOrigin = _parts.Field->node();
  _sequence.AppendCallback([trails, &trailOrigin] {
    for (ui::ParticleEffect* trail : trails) {
      trail->node().SetWorldPosition(trailOrigin.WorldPosition());
      trail->Play();
    }
  });
  for (std::size_t i = 0; i < items.size(); ++i) {
    const bool trailStaysAtOrigin = items[i]->IsLightSource();
    if (trailStaysAtOrigin) continue;
    const auto moveTrail = [trail = trails[i], item = items[i], &trailOrigin](float progress) {
      trail->node().SetWorldPosition(base::Lerp(trailOrigin.WorldPosition(), item->WorldCentre(), progress));
    };
    _sequence.Join(engine::Animate(*trails[i], 0.0f, 1.0f, ItemTrailDuration, moveTrail));
  }
  _sequence.AppendCallback([trails] {
    for (ui::ParticleEffect* trail : trails) trail->Stop();
  });
}

void Reveal::AppendEffects(const Items& items, bool changesLighting) {
  const bool playsLightingEffect =
      changesLighting || std::ranges::any_of(items, &EventPreparationItem::IsLightSource);
  _sequence.AppendCallback([&particles = *_parts.Particles, items, playsLightingEffect] {
    for (ui::ParticleEffect* sparkle : particles.GetItemsParticleSystems(items)) sparkle->Play();
    if (playsLightingEffect) particles.GetLightingParticleSystem().Play();
  });
}

// --- panel

void Reveal::AppendPanelChange(const AwardedLevel& awardedLevel) {
  const bool isLastNewWin = &awardedLevel == &_newlyWonLevels.back();
  if (isLastNewWin && _event->IsWin()) {
    _sequence.AppendCallback([this] { _parts.Panel->RunHideAnimation(); });
    return;
  }
  const int nextLevelIndex = isLastNewWin ? _event->CurrentLevelIndex() : awardedLevel.LevelIndex + 1;
  constexpr bool isEventWon = false;
  const bool isNextLevelAlsoWon = !isLastNewWin;
  const PanelData nextPanel =
      GetDataForLevelsPanel(*_event->SegmentBalance(), nextLevelIndex, isEventWon, isNextLevelAlsoWon);
  _sequence.AppendCallback([this, nextPanel] {
    _panelData = nextPanel;
    _parts.Panel->RunScrollToAnimation(_panelData.Index, NextStageDuration);
    _parts.Panel->UpdateLevelsData(_panelData.Stages, NextStageDuration);
  });
  _sequence.AppendInterval(NextStageDuration);
}

}  // namespace holiday
