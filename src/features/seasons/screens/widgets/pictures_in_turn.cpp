/*
 * Spreads the enabling of a view's images over several frames. The routine collects the images
 * that can wait and disables them. In each later frame it enables the nearest remaining picture,
 * together with any image that has been scrolled into view. Distances are measured anew each time,
 * so the order follows the player's scrolling.
 */
#include "features/seasons/screens/widgets/pictures_in_turn.h"

#include <algorithm>

#include "engine/draw/image.h"
#include "engine/motion/animate.h"

namespace seasons {

namespace {
struct DelayedImage {
  base::Ref<engine::Image> image;
  bool fadesIn;  // such an image is loaded later even if it is visible

  // Returns the distance between the image and the view. If they touch or overlap, it is zero or negative.
  float DistanceFrom(const engine::Node& view) const {
    const base::Rect viewRect = view.LocalRect();
    const base::Rect imageRect = image->node().BoundsIn(view);
    // Each term is the gap on one side, and the largest one decides. If the view spans 0 to 100
    // vertically and an image right below it starts at 130, the result is 30, although the other
    // terms are negative.
    return std::max(
        {imageRect.y - (viewRect.y + viewRect.height), viewRect.y - (imageRect.y + imageRect.height),
         imageRect.x - (viewRect.x + viewRect.width), viewRect.x - (imageRect.x + imageRect.width)});
  }
  bool CanStayHidden(const engine::Node& view) const { return fadesIn || DistanceFrom(view) > 0; }
  void Show() const {
    constexpr float FadeTime = 0.15f;
    image->SetEnabled(true);
    if (!fadesIn) return;
    image->SetAlpha(0);
    engine::FadeTo(*image, 1, FadeTime).SetUnscaled();
  }
};
std::vector<DelayedImage> FindImagesToLoadLater(const engine::Node& view,
                                                const std::vector<base::Ref<engine::Node>>& scenery) {
  std::vector<DelayedImage> delayedImages;
  for (engine::Image* image : view.GetAllInChildren<engine::Image>(engine::NodeFilter::OnlyActive)) {
    const auto containsImage = [image](const auto& node) { return image->node().IsInside(*node); };
    const bool isUntinted = image->GetColour() == base::Colour::White();
    const bool fadesIn = isUntinted && std::ranges::any_of(scenery, containsImage);
    const DelayedImage delayedImage{.image = image, .fadesIn = fadesIn};
    // Images that are already disabled or have no picture are left out, so that the routine
    // doesn't enable them later.
    const bool showsPicture = image->IsEnabled() && !image->PictureName().empty();
    if (showsPicture && delayedImage.CanStayHidden(view)) delayedImages.push_back(delayedImage);
  }
  return delayedImages;
}

// The list must not be empty, because std::ranges::min needs at least one element.
std::string FindNearestPicture(const std::vector<DelayedImage>& images, const engine::Node& view) {
  const auto getDistance = [&view](const DelayedImage& delayed) { return delayed.DistanceFrom(view); };
  return std::ranges::min(images, {}, getDistance).image->PictureName();
}
}  // namespace

engine::Routine LoadPicturesInTurn(base::Ref<engine::Node> view,
                                   std::vector<base::Ref<engine::Node>> scenery) {
  std::vector<DelayedImage> delayedImages = FindImagesToLoadLater(*view, scenery);
  for (const DelayedImage& delayed : delayedImages) delayed.image->SetEnabled(false);

  while (true) {
    co_await engine::NextFrame();
    // Images may be destroyed while the routine is suspended. They have to go before the distances
    // are measured, which dereferences each image.
    std::erase_if(delayedImages, [](const DelayedImage& delayed) { return !delayed.image; });
    if (delayedImages.empty()) co_return;
    const std::string nextPicture = FindNearestPicture(delayedImages, *view);
    for (const DelayedImage& delayed : delayedImages) {
      // Images that share a picture name appear in the same frame.
      const bool isNext = delayed.image->PictureName() == nextPicture;
      const bool wasScrolledIntoView = !delayed.CanStayHidden(*view);
      if (isNext || wasScrolledIntoView) delayed.Show();
    }
    // The nearest image has just been enabled, so the list shrinks in every pass and the loop
    // ends.
    std::erase_if(delayedImages, [](const DelayedImage& delayed) { return delayed.image->IsEnabled(); });
  }
}

}  // namespace seasons
