// Saves memory while large pictures are hidden, for example those of a closed tab. The pictures that were
// hidden first are replaced with coarse versions. When such a picture is shown again, it is decoded again.
// Until that is done, the screen shows the coarse version.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

class Batches;
class Texture;

class HiddenPictures {
 public:
  // Adds a new picture. It isn't released for some time, because a screen may decode it before it is shown
  // (see PrepareToShow).
  void Add(const std::shared_ptr<Texture>& texture, std::uint32_t frameNumber);
  // Call this before drawing a frame, so that its new pictures can use the memory. `batches` contains
  // everything that the frame shows.
  void ReleaseOldest(const Batches& batches, std::uint32_t frameNumber);

 private:
  struct Entry {
    std::weak_ptr<Texture> texture;
    std::uint32_t firstReleasableFrame;
  };
  std::vector<Entry> _entries;
};

}  // namespace engine
