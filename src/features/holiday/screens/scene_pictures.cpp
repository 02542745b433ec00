/*
 * Decodes pictures in four background jobs for each Load(), and makes a texture of each when it is
 * first shown. Load() reads the files and hands them out, and the jobs fill the bitmaps. Show()
 * touches an entry only once IsLoaded() is true, so the entries need no lock.
 */
#include "features/holiday/screens/scene_pictures.h"

#include <algorithm>
#include <array>

#include "base/png_scale.h"
#include "engine/content/assets.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/image.h"
#include "engine/draw/renderer.h"
#include "engine/draw/whole_picture.h"

namespace holiday {

// Goes from `file` to `bitmap` to `picture`, and each step empties the one before.
struct ScenePictures::Entry {
  base::Bytes file;
  float scale = 1;  // pixels for each unit
  std::optional<engine::Bitmap> bitmap;
  std::unique_ptr<engine::Picture> picture;
};

ScenePictures::ScenePictures() = default;
ScenePictures::~ScenePictures() = default;

void ScenePictures::Load(engine::Engine& engine, std::span<const std::string> names) {
  std::array<std::vector<Entry*>, 4> shares;
  for (const std::string& name : names) {
    auto file = name.empty() || _entries.contains(name) ? std::nullopt : engine.GetAssets().Read(name);
    const auto scale = file ? base::ReadPngScale(*file) : std::nullopt;
    if (!scale) continue;
    auto& entry = _entries[name] = std::make_unique<Entry>(Entry{*std::move(file), *scale});
    // The map has just grown by one, so the first pictures go to shares 1, 2, 3, 0, 1 and so on.
    // As the largest come first, this spreads them over the jobs.
    shares[_entries.size() % shares.size()].push_back(entry.get());
  }
  for (const auto& share : shares)
    _jobs.emplace_back(engine, [share] {
      for (Entry* entry : share) entry->bitmap = engine::DecodeBitmap(std::exchange(entry->file, {}));
    });
}

bool ScenePictures::IsLoaded() const {
  return std::ranges::all_of(_jobs, &engine::Job::IsDone);
}

void ScenePictures::Show(const std::string& name, engine::Image& image) {
  const auto found = _entries.find(name);
  if (found == _entries.end() || !IsLoaded()) return image.SetPicture(name);
  Entry& entry = *found->second;
  // Only the first call finds a bitmap; later ones reuse the picture.
  if (auto bitmap = std::exchange(entry.bitmap, std::nullopt))
    entry.picture =
        engine::WholePicture(image.engine().GetRenderer().MakeTexture(*std::move(bitmap)), 100 * entry.scale);
  entry.picture ? image.SetPicture(entry.picture.get()) : image.SetPicture(name);
}

}  // namespace holiday
