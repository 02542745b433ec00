#include "core/legacy/pvr_image.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>

#include "base/runtime.h"
#include "engine/draw/renderer.h"

namespace core {

using engine::TextureFormat;

namespace {
struct Header {
  std::uint32_t version;
  std::uint32_t flags;
  std::uint64_t pixelFormat;
  std::uint32_t colourSpace;
  std::uint32_t channelType;
  std::uint32_t height;
  std::uint32_t width;
  std::uint32_t depth;
  std::uint32_t surfaceCount;
  std::uint32_t faceCount;
  std::uint32_t mipMapCount;
  std::uint32_t metaDataSize;
};
constexpr std::size_t HeaderSize = 52;
constexpr std::uint32_t Magic = 0x03525650;         // "PVR" and the byte 3
constexpr std::uint32_t SwappedMagic = 0x50565203;  // written in the opposite byte order
constexpr std::uint32_t PreMultipliedFlag = 2;

struct FormatInfo {
  std::uint32_t number;  // as stored in the file
  TextureFormat format;
  std::uint32_t blockWidth, blockHeight, blockSize;
  std::uint32_t minBlocks = 1;  // the minimum along each side
};
constexpr std::array Formats{FormatInfo{0, TextureFormat::PvrtcRgb2, 8, 4, 8, 2},
                             FormatInfo{1, TextureFormat::PvrtcRgba2, 8, 4, 8, 2},
                             FormatInfo{2, TextureFormat::PvrtcRgb4, 4, 4, 8, 2},
                             FormatInfo{3, TextureFormat::PvrtcRgba4, 4, 4, 8, 2},
                             FormatInfo{6, TextureFormat::Etc1, 4, 4, 8},
                             FormatInfo{7, TextureFormat::Dxt1, 4, 4, 8},
                             FormatInfo{11, TextureFormat::Dxt5, 4, 4, 16},
                             FormatInfo{12, TextureFormat::Bc4, 4, 4, 8},
                             FormatInfo{13, TextureFormat::Bc5, 4, 4, 16},
                             FormatInfo{15, TextureFormat::Bc7, 4, 4, 16},
                             FormatInfo{17, TextureFormat::Yuy2, 2, 1, 4},
                             FormatInfo{22, TextureFormat::Etc2Rgb, 4, 4, 8},
                             FormatInfo{23, TextureFormat::Etc2Rgba, 4, 4, 16},
                             FormatInfo{24, TextureFormat::Etc2RgbA1, 4, 4, 8},
                             FormatInfo{27, TextureFormat::Astc4x4, 4, 4, 16},
                             FormatInfo{29, TextureFormat::Astc5x5, 5, 5, 16},
                             FormatInfo{31, TextureFormat::Astc6x6, 6, 6, 16},
                             FormatInfo{34, TextureFormat::Astc8x8, 8, 8, 16},
                             FormatInfo{38, TextureFormat::Astc10x10, 10, 10, 16},
                             FormatInfo{40, TextureFormat::Astc12x12, 12, 12, 16}};

// The names of all pixel formats, indexed by their number in the file. They only appear in error messages.
// clang-format off
constexpr std::array<std::string_view, 51> FormatNames{
    "PVRTC_2bpp_RGB", "PVRTC_2bpp_RGBA", "PVRTC_4bpp_RGB", "PVRTC_4bpp_RGBA", "PVRTCII_2bpp", "PVRTCII_4bpp",
    "ETC1", "DXT1", "DXT2", "DXT3", "DXT4", "DXT5", "BC4", "BC5", "BC6", "BC7", "UYVY", "YUY2", "BW1bpp",
    "R9G9B9E5_Shared_Exponent", "RGBG8888", "GRGB8888", "ETC2_RGB", "ETC2_RGBA", "ETC2_RGB_A1", "EAC_R11",
    "EAC_RG11", "ASTC_4x4", "ASTC_5x4", "ASTC_5x5", "ASTC_6x5", "ASTC_6x6", "ASTC_8x5", "ASTC_8x6",
    "ASTC_8x8", "ASTC_10x5", "ASTC_10x6", "ASTC_10x8", "ASTC_10x10", "ASTC_12x10", "ASTC_12x12", "ASTC_3x3x3",
    "ASTC_4x3x3", "ASTC_4x4x3", "ASTC_4x4x4", "ASTC_5x4x4", "ASTC_5x5x4", "ASTC_5x5x5", "ASTC_6x5x5",
    "ASTC_6x6x5", "ASTC_6x6x6"};
// clang-format on

std::string GetFormatName(std::uint64_t pixelFormat) {
  const auto number = static_cast<std::uint32_t>(pixelFormat);
  return number < FormatNames.size() ? std::string(FormatNames[number]) : std::to_string(number);
}

std::size_t GetLevelSize(const FormatInfo& format, const Header& header, std::uint32_t level) {
  const auto countBlocks = [&](std::uint32_t pixels, std::uint32_t blockSide) -> std::size_t {
    return std::max((std::max(pixels >> level, 1u) + blockSide - 1) / blockSide, format.minBlocks);
  };
  return countBlocks(header.width, format.blockWidth) * countBlocks(header.height, format.blockHeight) *
         format.blockSize;
}

// Returns what is wrong with the file, or an empty string if it matches its header.
std::string FindError(const Header& header, const FormatInfo* format, std::size_t fileSize) {
  if (fileSize < HeaderSize) return "incomplete file";
  if (header.version == SwappedMagic) return "unsupported byte order";
  if (header.version != Magic) return "not a PVR file";
  if (!format) return "Unsupported PixelFormat! " + GetFormatName(header.pixelFormat);
  const std::uint32_t longestSide = std::max(header.width, header.height);
  if (std::min(header.width, header.height) == 0 || longestSide > PVRImage::LongestSide)
    return "invalid size";
  const auto maxMipMapCount = static_cast<std::uint32_t>(std::bit_width(longestSide));
  if (header.mipMapCount == 0 || header.mipMapCount > maxMipMapCount)
    return "invalid number of mipmap levels";
  std::uint64_t requiredSize = HeaderSize + std::uint64_t{header.metaDataSize};
  for (std::uint32_t level = 0; level < header.mipMapCount; ++level)
    requiredSize += GetLevelSize(*format, header, level);
  return requiredSize > fileSize ? "incomplete file" : "";
}

// Returns null if the format isn't supported.
const FormatInfo* FindFormat(std::uint64_t pixelFormat) {
  const auto number = static_cast<std::uint32_t>(pixelFormat);
  const auto* format = std::ranges::find(Formats, number, &FormatInfo::number);
  return format == Formats.end() ? nullptr : format;
}

std::vector<std::span<const std::uint8_t>> SplitIntoMipMapLevels(std::span<const std::uint8_t> textureData,
                                                                 const FormatInfo& format,
                                                                 const Header& header) {
  std::vector<std::span<const std::uint8_t>> levels;
  std::size_t offset = 0;
  for (std::uint32_t level = 0; level < header.mipMapCount; ++level) {
    levels.push_back(textureData.subspan(offset, GetLevelSize(format, header, level)));
    offset += levels.back().size();
  }
  return levels;
}
}  // namespace

std::optional<PVRImage> PVRImage::Read(std::span<const std::uint8_t> file, std::string* failureReason) {
  Header header{};
  if (file.size() >= HeaderSize) std::memcpy(&header, file.data(), HeaderSize);
  const FormatInfo* format = FindFormat(header.pixelFormat);
  const std::string error = FindError(header, format, file.size());
  if (!error.empty()) {
    if (failureReason) *failureReason = error;
    return std::nullopt;
  }
  const std::span<const std::uint8_t> textureData = file.subspan(HeaderSize + header.metaDataSize);
  return PVRImage{.picture = {.format = format->format,
                              .width = static_cast<int>(header.width),
                              .height = static_cast<int>(header.height),
                              .isPreMultiplied = (header.flags & PreMultipliedFlag) != 0,
                              .levels = SplitIntoMipMapLevels(textureData, *format, header)},
                  .isLinear = header.colourSpace == 0,
                  .channelType = header.channelType,
                  .surfaceCount = header.surfaceCount,
                  .faceCount = header.faceCount,
                  .metaData = file.subspan(HeaderSize, header.metaDataSize),
                  .textureData = textureData};
}

std::shared_ptr<engine::Texture> LoadPvrTexture(engine::Renderer& renderer,
                                                std::span<const std::uint8_t> file,
                                                engine::Texture::Filter filter) {
  std::string failure = "this device does not support the format";
  const auto image = PVRImage::Read(file, &failure);
  auto texture = image ? renderer.MakeTexture(image->picture, filter) : nullptr;
  if (!texture) base::LogWarning("LoadPvrTexture", failure);
  return texture;
}

}  // namespace core
