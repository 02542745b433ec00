/*
 * Builds a map from tutorial type to layout for the current device, then serves lookups from it.
 * The choice between phone and tablet, and between still and animated, is made once in
 * TutorialContentModels, so the provider needs only the type.
 */
#include "features/tutorial/rules/tutorial_contents.h"

#include "base/runtime.h"
#include "base/text.h"
#include "engine/scene/fields.h"

namespace tutorial {

using base::TutorialType;

namespace {
// In the order of TutorialType, whose values start at 1.
constexpr std::array TypeNames{"ClassicSudoku", "KillerSudoku",  "JigsawSudoku", "MoreLessSudoku",
                               "Kakuro",        "EvenOddSudoku", "MathPuzzle"};
}  // namespace

void TutorialContents::Describe(engine::Fields& fields) {
  fields("classic", Classic);
  fields("classicTablet", ClassicTablet);
  fields("killer", Killer);
  fields("killerTablet", KillerTablet);
  fields("killerAnimated", KillerAnimated);
  fields("killerAnimatedTablet", KillerAnimatedTablet);
}

TutorialContents::Models TutorialContents::TutorialContentModels(bool isTablet, bool isAnimated) const {
  const engine::Template& still = isTablet ? KillerTablet : Killer;
  const engine::Template& animated = isTablet ? KillerAnimatedTablet : KillerAnimated;
  // Only the killer tutorial has an animated version, so isAnimated doesn't affect the classic
  // one. For example, a tablet with animations gets ClassicTablet and KillerAnimatedTablet.
  return {{TutorialType::ClassicSudoku, isTablet ? ClassicTablet : Classic},
          {TutorialType::KillerSudoku, isAnimated ? animated : still}};
}

const engine::Template* TutorialWindowContentProvider::GetContent(TutorialType type) const {
  if (const auto content = _models.find(type); content != _models.end()) return &content->second;
  // Type values start at 1 and array indexes at 0, so value 2 reads index 1, "KillerSudoku". A
  // value outside 1 to 7 makes at() throw.
  const std::string_view name = TypeNames.at(static_cast<std::size_t>(type) - 1);
  base::LogError("TutorialWindowContentProvider", base::Format("Tutorial content for {0} not found!", name));
  return nullptr;
}

}  // namespace tutorial
