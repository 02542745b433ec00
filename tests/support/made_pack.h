// Creates packs and pictures for tests.
//
//   const base::Bytes bundle = test::CreatePack({{"picture.png", test::CreatePng(8, 8)}});
#pragma once

#include <map>

#include "base/vdr/vdr_packer.h"
#include "engine/draw/bitmap.h"
#include "tests/core/temporary_folder.h"

namespace test {

inline std::string CreatePng(int width, int height) {
  const engine::Bitmap white{width, height, base::Bytes(static_cast<std::size_t>(width * height * 4), 255)};
  return std::string(base::AsText(engine::EncodePng(white)));
}

// Creates a pack from `files`, which maps the path of each file in the pack to its content.
inline base::Bytes CreatePack(const std::map<std::string, std::string>& files) {
  const core::TemporaryFolder folder;
  for (const auto& [path, content] : files) base::WriteFileSafely(folder.path / "files" / path, content);
  std::string message;
  if (!base::PackFolder(folder.path / "files", folder.path / "pack", true, message))
    throw std::runtime_error(message);
  return *base::ReadFile(folder.path / "pack");
}

}  // namespace test
