#include "engine/draw/plain_png.h"

#include <libdeflate.h>

#include <algorithm>
#include <bit>
#include <cstring>
#include <memory>

#include "base/files.h"

namespace engine {

namespace {
struct PngChunks {
  std::span<const std::uint8_t> header;
  std::vector<std::span<const std::uint8_t>> compressed;  // the pixel data may be split into several chunks
};

std::uint32_t ReadBigEndian(const std::uint8_t* bytes) {
  return std::uint32_t{bytes[0]} << 24 | bytes[1] << 16 | bytes[2] << 8 | bytes[3];
}

// A chunk consists of the length of its data, its type, the data, and a checksum of the type and the data.
std::optional<PngChunks> ReadChunksOfPlainPng(std::span<const std::uint8_t> file) {
  constexpr std::string_view Signature = "\x89PNG\r\n\x1A\n";
  constexpr std::size_t TypeOffset = 4;
  constexpr std::size_t DataOffset = 8;
  constexpr std::size_t BytesAroundData = 12;
  if (!base::AsText(file).starts_with(Signature)) return std::nullopt;
  PngChunks chunks;
  file = file.subspan(Signature.size());
  while (file.size() >= BytesAroundData) {
    const std::size_t length = ReadBigEndian(file.data());
    if (length > file.size() - BytesAroundData) break;
    const std::uint32_t checksum = libdeflate_crc32(0, &file[TypeOffset], length + 4);
    if (checksum != ReadBigEndian(&file[DataOffset + length])) break;
    const std::string_view type = base::AsText(file.subspan(TypeOffset, 4));
    const auto data = file.subspan(DataOffset, length);
    const bool mayBeIgnored = type == "bKGD" || type == "tEXt";
    if (type == "IEND") return chunks;
    if (type == "IHDR")
      chunks.header = data;
    else if (type == "IDAT")
      chunks.compressed.push_back(data);
    else if (!mayBeIgnored)
      break;
    file = file.subspan(BytesAroundData + length);
  }
  return std::nullopt;
}

// The four channels of a pixel. The compiler keeps them in one register.
using Channels = std::int16_t __attribute__((vector_size(8)));
using PixelBytes = std::uint8_t __attribute__((vector_size(4)));

Channels LoadPixel(const std::uint8_t* source) {
  PixelBytes bytes;
  std::memcpy(&bytes, source, sizeof bytes);
  return __builtin_convertvector(bytes, Channels);
}

Channels PredictByPaeth(Channels left, Channels above, Channels corner) {
  // A shortcut for pictures with large single-coloured areas, where this is true for most pixels.
  if (std::bit_cast<std::uint64_t>(above) == std::bit_cast<std::uint64_t>(corner)) return left;
  const auto absolute = [](Channels value) { return value < 0 ? -value : value; };
  const Channels distanceToLeft = absolute(above - corner), distanceToAbove = absolute(left - corner);
  const Channels distanceToCorner = absolute(left + above - corner - corner);
  const Channels aboveOrCorner = distanceToAbove <= distanceToCorner ? above : corner;
  return ((distanceToLeft <= distanceToAbove) & (distanceToLeft <= distanceToCorner)) ? left : aboveOrCorner;
}

// Restores one row. Each stored pixel is the difference from the value that `predict` calculates from its
// neighbours. Pixels without an alpha channel have only three bytes. A fourth byte is read anyway and then
// overwritten.
template <class Predict>
void Unfilter(const std::uint8_t* filteredRow, std::size_t bytesPerPixel, const std::uint8_t* rowAbove,
              std::span<std::uint8_t> row, Predict predict) {
  const bool hasAlpha = bytesPerPixel == 4;
  const PixelBytes missingAlpha{0, 0, 0, static_cast<std::uint8_t>(hasAlpha ? 0 : 255)};
  Channels left{}, corner{};
  for (std::size_t offset = 0; offset < row.size(); offset += 4, filteredRow += bytesPerPixel) {
    const Channels above = LoadPixel(rowAbove + offset);
    left = (LoadPixel(filteredRow) + predict(left, above, corner)) & 255;
    corner = above;
    const PixelBytes pixel = __builtin_convertvector(left, PixelBytes) | missingAlpha;
    std::memcpy(&row[offset], &pixel, sizeof pixel);
  }
}

// The methods of predicting a pixel from its neighbours.
enum class PngFilter : std::uint8_t { None, Left, Above, Average, Paeth };

// The first byte of a stored row is the number of the filter that was applied to it.
bool UnfilterRow(const std::uint8_t* filteredRow, std::size_t bytesPerPixel, const std::uint8_t* rowAbove,
                 std::span<std::uint8_t> row) {
  const auto unfilter = [&](auto predict) {
    Unfilter(filteredRow + 1, bytesPerPixel, rowAbove, row, predict);
  };
  switch (static_cast<PngFilter>(filteredRow[0])) {
    case PngFilter::None:
      unfilter([](Channels, Channels, Channels) { return Channels{}; });
      return true;
    case PngFilter::Left:
      unfilter([](Channels left, Channels, Channels) { return left; });
      return true;
    case PngFilter::Above:
      unfilter([](Channels, Channels above, Channels) { return above; });
      return true;
    case PngFilter::Average:
      unfilter([](Channels left, Channels above, Channels) { return (left + above) >> 1; });
      return true;
    case PngFilter::Paeth:
      unfilter(
          [](Channels left, Channels above, Channels corner) { return PredictByPaeth(left, above, corner); });
      return true;
  }
  return false;
}

base::Bytes JoinPieces(std::span<const std::span<const std::uint8_t>> pieces) {
  base::Bytes whole;
  for (const auto& piece : pieces) whole.insert(whole.end(), piece.begin(), piece.end());
  return whole;
}

struct PngFormat {
  std::size_t width, height;
  std::size_t bytesPerPixel;  // bytes per stored pixel

  // The size of a stored row, which begins with the number of its filter.
  std::size_t FilteredRowSize() const { return 1 + width * bytesPerPixel; }
};

std::optional<PngFormat> ReadFormat(const std::optional<PngChunks>& chunks) {
  using namespace std::string_view_literals;
  constexpr std::size_t HeaderSize = 13;
  constexpr std::string_view RgbaFormat = "\x08\x06\0\0\0"sv;
  constexpr std::string_view RgbFormat = "\x08\x02\0\0\0"sv;
  if (!chunks || chunks->header.size() != HeaderSize) return std::nullopt;
  const std::size_t width = ReadBigEndian(&chunks->header[0]), height = ReadBigEndian(&chunks->header[4]);
  const bool isSizeAllowed = std::min(width, height) > 0 && std::max(width, height) <= Bitmap::MaxSide;
  if (!isSizeAllowed) return std::nullopt;
  const std::string_view pixelFormat = base::AsText(chunks->header.subspan(8));
  if (pixelFormat == RgbaFormat) return PngFormat{.width = width, .height = height, .bytesPerPixel = 4};
  if (pixelFormat == RgbFormat) return PngFormat{.width = width, .height = height, .bytesPerPixel = 3};
  return std::nullopt;
}

bool DecompressZlib(std::span<const std::uint8_t> compressed, std::span<std::uint8_t> destination) {
  const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> decompressor(
      libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
  return decompressor &&
         libdeflate_zlib_decompress(decompressor.get(), compressed.data(), compressed.size(),
                                    destination.data(), destination.size(), nullptr) == LIBDEFLATE_SUCCESS;
}

// Restores the pixels of all rows. `filteredRows` may be a part of `rgba`, as long as no row is overwritten
// before it has been restored.
bool UnfilterAllRows(std::span<const std::uint8_t> filteredRows, const PngFormat& format,
                     std::span<std::uint8_t> rgba) {
  const std::size_t bytesPerRow = format.width * 4;
  const base::Bytes emptyRow(bytesPerRow);
  const std::uint8_t* rowAbove = emptyRow.data();
  for (std::size_t y = 0; y < format.height; ++y) {
    const std::uint8_t* filteredRow = &filteredRows[y * format.FilteredRowSize()];
    const auto row = rgba.subspan(y * bytesPerRow, bytesPerRow);
    if (!UnfilterRow(filteredRow, format.bytesPerPixel, rowAbove, row)) return false;
    rowAbove = row.data();
  }
  return true;
}
}  // namespace

std::optional<Bitmap> ReadPlainPngSize(std::span<const std::uint8_t> file) {
  const auto format = ReadFormat(ReadChunksOfPlainPng(file));
  if (!format) return std::nullopt;
  return Bitmap{static_cast<int>(format->width), static_cast<int>(format->height), {}};
}

std::optional<Bitmap> DecodePlainPng(std::span<const std::uint8_t> file) {
  const auto chunks = ReadChunksOfPlainPng(file);
  const auto format = ReadFormat(chunks);
  if (!format) return std::nullopt;
  // Decompress the stored rows into the end of the bitmap's own memory. The restored pixels are written from
  // its beginning, and never overwrite rows that are still needed.
  constexpr std::size_t BytesPerRgbPixel = 3, BytesReadPerPixel = 4;
  constexpr std::size_t BytesReadAfterLastPixel = BytesReadPerPixel - BytesPerRgbPixel;
  const std::size_t rgbaSize = 4 * format->width * format->height;
  const std::size_t filterNumbersSize = format->height;
  Bitmap bitmap{static_cast<int>(format->width), static_cast<int>(format->height),
                base::Bytes(rgbaSize + filterNumbersSize + BytesReadAfterLastPixel)};
  const std::size_t filteredSize = format->FilteredRowSize() * format->height;
  const std::span<std::uint8_t> filteredRowsAtEnd =
      std::span(bitmap.rgba).last(filteredSize + BytesReadAfterLastPixel).first(filteredSize);
  if (!DecompressZlib(JoinPieces(chunks->compressed), filteredRowsAtEnd)) return std::nullopt;
  if (!UnfilterAllRows(filteredRowsAtEnd, *format, bitmap.rgba)) return std::nullopt;
  bitmap.rgba.resize(rgbaSize);
  return bitmap;
}

}  // namespace engine
