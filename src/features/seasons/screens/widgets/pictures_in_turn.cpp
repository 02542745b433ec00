#include "features/seasons/screens/widgets/pictures_in_turn.h"

#include <algorithm>

#include "engine/draw/image.h"
#include "engine/motion/animate.h"

namespace seasons {

namespace {
struct WaitingImage {
  base::Ref<engine::Image> image;
  bool isScenery;

  // Returns the distance between the image and the view, or 0 or less if they overlap.
  float DistanceFrom(const engine::Node& view) const {
    const base::Rect seen = view.LocalRect();
    const base::Rect place = image->node().BoundsIn(view);
    return std::max({place.y - (seen.y + seen.height), seen.y - (place.y + place.height),
                     place.x - (seen.x + seen.width), seen.x - (place.x + place.width)});
  }
  bool CanWait(const engine::Node& view) const { return isScenery || DistanceFrom(view) > 0; }
  void Show() const {
    constexpr float FadeTime = 0.15f;
    image->SetEnabled(true);
    if (!isScenery) return;
    image->SetAlpha(0);
    engine::FadeTo(*image, 1, FadeTime).SetUnscaled();
  }
};
}  // namespace

engine::Routine ShowPicturesInTurn(base::Ref<engine::Node> view,
                                   std::vector<base::Ref<engine::Node>> scenery) {
  std::vector<WaitingImage> waiting;
  for (engine::Image* image : view->GetAllInChildren<engine::Image>(false)) {
    const auto holdsIt = [image](const auto& node) { return image->node().IsInside(*node); };
    const WaitingImage each{
        image, image->GetColour() == base::Colour::White() && std::ranges::any_of(scenery, holdsIt)};
    if (image->IsEnabled() && !image->PictureName().empty() && each.CanWait(*view)) waiting.push_back(each);
  }
  for (const WaitingImage& each : waiting) each.image->SetEnabled(false);

  const auto distance = [view](const WaitingImage& each) { return each.DistanceFrom(*view); };
  while (true) {
    co_await engine::NextFrame();
    std::erase_if(waiting, [](const WaitingImage& each) { return !each.image; });
    if (waiting.empty()) co_return;
    const std::string next = std::ranges::min(waiting, {}, distance).image->PictureName();
    std::erase_if(waiting, [&](const WaitingImage& each) {
      if (each.image->PictureName() == next || !each.CanWait(*view)) each.Show();
      return each.image->IsEnabled();
    });
  }
}

}  // namespace seasons
