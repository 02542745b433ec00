#include "features/croco/screens/scene/scene_settings.h"

#include <algorithm>

namespace croco {

namespace {
struct VariantRecord {
  std::vector<base::Vec2> positions;
  void Describe(engine::Fields& fields) { fields("Position", positions); }
};

struct LineRecord {
  std::vector<VariantRecord> variants;
  void Describe(engine::Fields& fields) { fields("Variant", variants); }
};

void AppendLinePatterns(engine::Fields& fields, std::vector<LinePattern>& patterns) {
  std::vector<LineRecord> lines;
  fields("Line", lines);
  for (const LineRecord& line : lines) {
    LinePattern& pattern = patterns.emplace_back();
    for (const VariantRecord& variant : line.variants) pattern.Variants.push_back(variant.positions);
  }
}

bool HasPositionForEachFigure(const LinePattern& line) {
  std::size_t figuresCount = 0;
  return !line.Variants.empty() && std::ranges::all_of(line.Variants, [&](const auto& positions) {
    return positions.size() >= ++figuresCount;
  });
}
}  // namespace

void OpeningAnimationSettings::Describe(engine::Fields& fields) {
  fields("HeaderShowDuration", HeaderShowDuration);
  fields("ButtonShowDuration", ButtonShowDuration);
  fields("ButtonShowDelay", ButtonShowDelay);
  fields("ButtonShowOffset", ButtonShowOffset);
  fields("ScrollShowDuration", ScrollShowDuration);
  fields("ScrollShowFromPos", ScrollShowFromPos);
  fields("ScrollShowEase", ScrollShowEase);
  fields("ButtonHeaderShowEase", ButtonHeaderShowEase);
}

void DecorationsSettings::Island::Describe(engine::Fields& fields) {
  fields("DecorationTypeId", DecorationTypeId);
  fields("Sprite", Sprite);
}

void DecorationsSettings::Describe(engine::Fields& fields) {
  fields("DynamicIslandTemplate", DynamicIslandTemplate);
  fields("DynamicIslandOffset", DynamicIslandOffset);
  fields("DynamicIslandTemplateTablet", DynamicIslandTemplateTablet);
  fields("DynamicIslandsTabletShowQueue", DynamicIslandsTabletShowQueue);
  fields("DynamicIslandsTabletHideQueue", DynamicIslandsTabletHideQueue);
  fields("IslandsVariants", IslandsVariants);
}

void CrocodilesSettings::Describe(engine::Fields& fields) {
  fields("Layout", Layout);
  fields("DirectionPattern", DirectionPattern);
  fields("XPositions", XPositions);
  fields("DynamicIslandsLimiter", DynamicIslandsLimiter);
  fields("SpaceYItems", SpaceYItems);
  fields("PreferredAreaWidth", PreferredAreaWidth);
  fields("MinXOffsets", MinXOffsets);
  fields("BottomOffset", BottomOffset);
  fields("PlayersOffset", PlayersOffset);
}

void JumpSettings::Squash::Describe(engine::Fields& fields) {
  fields("Scale", Scale);
  fields("Duration", Duration);
  fields("Delay", Delay);
}

void JumpSettings::Describe(engine::Fields& fields) {
  fields("JumpEase", JumpEase);
  fields("JumpValue", JumpValue);
  fields("JumpDuration", JumpDuration);
  fields("JumpFailValue", JumpFailValue);
  fields("JumpFailDuration", JumpFailDuration);
  fields("SquattingBeforeJump", SquattingBeforeJump);
  fields("JumpScale1", TakeOffScale);
  fields("JumpScale2", AscentScale);
  fields("JumpScale3", DescentScale);
  fields("BounceScale1", FirstBounceScale);
  fields("BounceScale2", SecondBounceScale);
  fields("BounceScaleReleaseDuration", BounceScaleReleaseDuration);
}

float JumpSettings::FullDuration() const {
  return SquattingBeforeJump.Duration + JumpDuration + FirstBounceScale.Duration +
         SecondBounceScale.Duration + BounceScaleReleaseDuration;
}

void PlayersSettings::Describe(engine::Fields& fields) {
  fields("PlayerTemplate", PlayerTemplate);
  fields("ExtraOffsetY", ExtraOffsetY);
  fields("MinimalFailedCountPerMove", MinimalFailedCountPerMove);
  fields("FallInterval", FallInterval);
  fields("UserSize", UserSize);
  fields("EnemySize", EnemySize);
  fields("UserColor", UserColor);
  fields("BackgroundsPalette", BackgroundsPalette);
  fields("JumpSettings", JumpSettings);
  AppendLinePatterns(fields, LinesPatterns);
}

void ScrollSettings::Describe(engine::Fields& fields) {
  fields("TopOffset", TopOffset);
  fields("MaxSkySize", MaxSkySize);
  fields("Open", Open);
  fields("ChestTemplate", ChestTemplate);
  fields("Decorations", Decorations);
  fields("Crocodiles", Crocodiles);
  fields("Players", Players);
}

bool ScrollSettings::IsValid() const {
  return ChestTemplate.IsSet() && Crocodiles.Layout.IsSet() && Crocodiles.XPositions >= 2 &&
         Crocodiles.PreferredAreaWidth > 0 && Players.PlayerTemplate.IsSet() &&
         !Players.BackgroundsPalette.empty() && !Players.LinesPatterns.empty() &&
         std::ranges::all_of(Players.LinesPatterns, HasPositionForEachFigure);
}

}  // namespace croco
