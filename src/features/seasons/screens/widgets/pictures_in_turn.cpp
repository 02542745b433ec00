#include "features/seasons/screens/widgets/pictures_in_turn.h"

#include <algorithm>

#include "engine/draw/image.h"
#include "engine/motion/animate.h"

namespace seasons {

namespace {
struct HiddenImage {
  base::Ref<engine::Image> image;
  bool isScenery;

  // Returns the distance between the image and the view. If they touch or overlap, it is zero or negative.
  float DistanceFrom(const engine::Node& view) const {
    const base::Rect viewRect = view.LocalRect();
    const base::Rect imageRect = image->node().BoundsIn(view);
    return std::max(
        {imageRect.y - (viewRect.y + viewRect.height), viewRect.y - (imageRect.y + imageRect.height),
         imageRect.x - (viewRect.x + viewRect.width), viewRect.x - (imageRect.x + imageRect.width)});
  }
  bool CanStayHidden(const engine::Node& view) const { return isScenery || DistanceFrom(view) > 0; }
  void Show() const {
    constexpr float FadeTime = 0.15f;
    image->SetEnabled(true);
    if (!isScenery) return;
    image->SetAlpha(0);
    engine::FadeTo(*image, 1, FadeTime).SetUnscaled();
  }
};
std::vector<HiddenImage> FindImagesToHide(const engine::Node& view,
                                          const std::vector<base::Ref<engine::Node>>& scenery) {
  std::vector<HiddenImage> imagesToHide;
  for (engine::Image* image : view.GetAllInChildren<engine::Image>(engine::NodeFilter::OnlyActive)) {
    const auto containsImage = [image](const auto& node) { return image->node().IsInside(*node); };
    const bool isUntinted = image->GetColour() == base::Colour::White();
    const bool isScenery = isUntinted && std::ranges::any_of(scenery, containsImage);
    const HiddenImage imageToHide{.image = image, .isScenery = isScenery};
    const bool showsPicture = image->IsEnabled() && !image->PictureName().empty();
    if (showsPicture && imageToHide.CanStayHidden(view)) imagesToHide.push_back(imageToHide);
  }
  return imagesToHide;
}
}  // namespace

engine::Routine ShowPicturesInTurn(base::Ref<engine::Node> view,
                                   std::vector<base::Ref<engine::Node>> scenery) {
  std::vector<HiddenImage> hiddenImages = FindImagesToHide(*view, scenery);
  for (const HiddenImage& hiddenImage : hiddenImages) hiddenImage.image->SetEnabled(false);

  const auto getDistance = [view](const HiddenImage& hiddenImage) { return hiddenImage.DistanceFrom(*view); };
  while (true) {
    co_await engine::NextFrame();
    std::erase_if(hiddenImages, [](const HiddenImage& hiddenImage) { return !hiddenImage.image; });
    if (hiddenImages.empty()) co_return;
    const std::string nextPicture = std::ranges::min(hiddenImages, {}, getDistance).image->PictureName();
    std::erase_if(hiddenImages, [&](const HiddenImage& hiddenImage) {
      const bool isNext = hiddenImage.image->PictureName() == nextPicture;
      if (isNext || !hiddenImage.CanStayHidden(*view)) hiddenImage.Show();
      return hiddenImage.image->IsEnabled();
    });
  }
}

}  // namespace seasons
