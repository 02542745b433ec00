// The scene's pictures are some ten million pixels, too many to decode in one frame. These are decoded side
// by side on other threads, and go with their owner. A thread sees only its own copy of a file, so the pack
// may go meanwhile; the destructor waits for those that still run.
#pragma once

#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/draw/picture.h"
#include "engine/motion/job.h"

namespace engine {
class Image;
}

namespace holiday {

class ScenePictures {
 public:
  ScenePictures();
  ~ScenePictures();

  void Load(engine::Engine& engine, std::span<const std::string> names);  // the largest first
  bool IsLoaded() const;
  // One that was not loaded here, or is damaged, the image looks for by itself.
  void Show(const std::string& name, engine::Image& image);

 private:
  struct Entry;
  std::map<std::string, std::unique_ptr<Entry>> _entries;
  std::vector<engine::Job> _jobs;  // after the entries, which they fill
};

}  // namespace holiday
