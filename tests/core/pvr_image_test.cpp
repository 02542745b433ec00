#include "core/legacy/pvr_image.h"

#include <gtest/gtest.h>

#include "base/text.h"

namespace core {
namespace {

// A file with 52 bytes of header, 3 bytes of metadata and an ETC1 picture of 8 × 4 pixels with all four
// mipmap levels.
struct File {
  std::uint32_t words[13] = {0x03525650, 2, 6, 0, 0, 0, 4, 8, 1, 1, 1, 4, 3};
  std::size_t size = 52 + 3 + 8 * (2 + 1 + 1 + 1);

  std::string Read() const {
    base::Bytes bytes(size, 9);
    std::copy_n(reinterpret_cast<const std::uint8_t*>(words), std::min<std::size_t>(size, 52), bytes.begin());
    std::string failure;
    const auto image = PVRImage::Read(bytes, &failure);
    if (!image) return failure;
    std::string text =
        base::Format("{0}x{1} {2}", image->picture.width, image->picture.height, image->metaData.size());
    for (const auto level : image->picture.levels)
      text += base::Format(" {0}+{1}", level.data() - bytes.data(), level.size());
    return text;
  }
};

TEST(PVRImage, BelievesNoHeaderUnchecked) {
  EXPECT_EQ(File().Read(), "8x4 3 55+16 71+8 79+8 87+8");
  struct Case {
    int word;
    std::uint32_t value;
    const char* failure;
  };
  for (const auto& [word, value, failure] :
       {Case{0, 0x50565203, "unsupported byte order"}, Case{0, 7, "not a PVR file"},
        Case{2, 9, "Unsupported PixelFormat! DXT3"}, Case{6, 0, "invalid size"},
        Case{7, 0x80000000, "invalid size"}, Case{11, 0, "invalid number of mipmap levels"},
        Case{11, 5, "invalid number of mipmap levels"}, Case{12, 4, "incomplete file"},
        Case{12, 0xFFFFFFFF, "incomplete file"}, Case{7, 16, "incomplete file"}}) {
    File file;
    file.words[word] = value;
    EXPECT_EQ(file.Read(), failure);
  }
  for (File file; file.size-- > 0;) EXPECT_EQ(file.Read(), "incomplete file") << file.size;
}

}  // namespace
}  // namespace core
