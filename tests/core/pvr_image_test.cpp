#include "core/legacy/pvr_image.h"

#include <gtest/gtest.h>

#include "base/text.h"

namespace core {
namespace {

// A file with 52 bytes of header, 3 bytes of metadata and an ETC1 picture of 8 × 4 pixels with all four
// mipmap levels.
struct PvrFile {
  std::uint32_t header[13] = {0x03525650, 2, 6, 0, 0, 0, 4, 8, 1, 1, 1, 4, 3};
  std::size_t size = 52 + 3 + 8 * (2 + 1 + 1 + 1);

  // Returns the size of the picture and of its metadata, and the position and size of each mipmap level. If
  // the file is invalid, returns the error instead.
  std::string ReadAndDescribe() const {
    base::Bytes bytes(size, 9);
    std::copy_n(reinterpret_cast<const std::uint8_t*>(header), std::min(size, sizeof header), bytes.begin());
    std::string error;
    const auto image = PVRImage::Read(bytes, &error);
    if (!image) return error;
    std::string text =
        base::Format("{0}x{1} {2}", image->picture.width, image->picture.height, image->metaData.size());
    for (const auto level : image->picture.levels)
      text += base::Format(" {0}+{1}", level.data() - bytes.data(), level.size());
    return text;
  }
};

// The indices of some fields in the header.
enum HeaderField {
  Signature = 0,
  PixelFormat = 2,
  Height = 6,
  Width = 7,
  MipmapLevels = 11,
  MetadataSize = 12
};

TEST(PVRImage, FindsAllMipmapLevelsOfAValidFile) {
  EXPECT_EQ(PvrFile().ReadAndDescribe(), "8x4 3 55+16 71+8 79+8 87+8");
}

TEST(PVRImage, RejectsInvalidHeaders) {
  struct Case {
    HeaderField field;
    std::uint32_t value;
    const char* error;
  };
  for (const auto& [field, value, error] :
       {Case{Signature, 0x50565203, "unsupported byte order"}, Case{Signature, 7, "not a PVR file"},
        Case{PixelFormat, 9, "Unsupported PixelFormat! DXT3"}, Case{Height, 0, "invalid size"},
        Case{Width, 0x80000000, "invalid size"}, Case{MipmapLevels, 0, "invalid number of mipmap levels"},
        Case{MipmapLevels, 5, "invalid number of mipmap levels"}, Case{MetadataSize, 4, "incomplete file"},
        Case{MetadataSize, 0xFFFFFFFF, "incomplete file"}, Case{Width, 16, "incomplete file"}}) {
    PvrFile file;
    file.header[field] = value;
    EXPECT_EQ(file.ReadAndDescribe(), error);
  }
}

TEST(PVRImage, RejectsIncompleteFiles) {
  for (PvrFile file; file.size-- > 0;) EXPECT_EQ(file.ReadAndDescribe(), "incomplete file") << file.size;
}

}  // namespace
}  // namespace core
