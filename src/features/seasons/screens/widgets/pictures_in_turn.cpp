#include "features/seasons/screens/widgets/pictures_in_turn.h"

#include <algorithm>

#include "engine/draw/image.h"

namespace seasons {

engine::Routine ShowPicturesInTurn(base::Ref<engine::Node> view) {
  // Up or down; not above 0 within the view.
  const auto distance = [view](const base::Ref<engine::Image>& image) {
    const base::Rect seen = view->LocalRect();
    const base::Rect place = image->node().BoundsIn(*view);
    return std::max(place.y - (seen.y + seen.height), seen.y - (place.y + place.height));
  };
  std::vector<base::Ref<engine::Image>> waiting;
  for (engine::Image* image : view->GetAllInChildren<engine::Image>(false))
    if (image->IsEnabled() && !image->PictureName().empty() && distance(image) > 0)
      waiting.emplace_back(image);
  for (const base::Ref<engine::Image>& image : waiting) image->SetEnabled(false);

  while (true) {
    co_await engine::NextFrame();
    std::erase_if(waiting, [](const auto& image) { return !image; });
    if (waiting.empty()) co_return;
    const std::string next = std::ranges::min(waiting, {}, distance)->PictureName();
    std::erase_if(waiting, [&](const base::Ref<engine::Image>& image) {
      image->SetEnabled(image->PictureName() == next || distance(image) <= 0);
      return image->IsEnabled();
    });
  }
}

}  // namespace seasons
