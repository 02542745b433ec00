#include "engine/draw/hidden_pictures.h"

#include <algorithm>
#include <set>

#include "engine/draw/batches.h"
#include "engine/draw/picture.h"
#include "engine/draw/texture.h"

namespace engine {

namespace {
// How much memory hidden pictures can use. Small pictures don't count, because they are always kept.
constexpr std::size_t MaxHiddenBytes = 6'000'000;
// Pictures that were shown more recently aren't released, because they may only be hidden for a moment.
constexpr std::uint32_t MinHiddenFrames = 60;
// How long a screen can wait for its pictures before it shows them.
constexpr std::uint32_t MaxLoadingFrames = 600;

std::set<const Texture*> FindShownTextures(const Batches& batches) {
  std::set<const Texture*> shown;
  for (const Batch& batch : batches.All()) {
    shown.insert(batch.texture);
    for (const ClipShape& shape : batches.GetClipping()[batch.area].shapes)
      if (shape.picture) shown.insert(&shape.picture->GetTexture());
  }
  return shown;
}
}  // namespace

void HiddenPictures::Add(const std::shared_ptr<Texture>& texture, std::uint32_t frameNumber) {
  _entries.push_back({texture, frameNumber + MaxLoadingFrames});
}

void HiddenPictures::ReleaseOldest(const Batches& batches, std::uint32_t frameNumber) {
  std::erase_if(_entries, [](const Entry& entry) { return entry.texture.expired(); });
  const std::set<const Texture*> shownTextures = FindShownTextures(batches);
  for (Entry& entry : _entries)
    if (shownTextures.contains(entry.texture.lock().get()))
      entry.firstReleasableFrame = frameNumber + MinHiddenFrames;
  std::ranges::stable_sort(_entries, std::greater(), &Entry::firstReleasableFrame);
  std::size_t hiddenBytes = 0;
  for (const Entry& entry : _entries) {
    const std::shared_ptr<Texture> texture = entry.texture.lock();
    if (shownTextures.contains(texture.get())) continue;
    hiddenBytes += texture->CountBytes();
    const bool isReleasable = frameNumber >= entry.firstReleasableFrame;
    if (isReleasable && hiddenBytes > MaxHiddenBytes) texture->ReleasePixels();
  }
}

}  // namespace engine
