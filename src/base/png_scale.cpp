#include "base/png_scale.h"

#include "base/checksum.h"
#include "base/number_text.h"
#include "base/text.h"

namespace base {

namespace {
// A PNG file consists of chunks. Each chunk contains the length of its data, its type, the data, and a
// checksum of the type and the data. Numbers are stored with the highest byte first.
constexpr std::size_t PngHeaderEnd = 33;
constexpr std::size_t ChunkLengthSize = 4, ChunkTypeSize = 4;
constexpr std::string_view ScaleTypeAndKeyword{"tEXtPixelsPerUnit\0", 18};
constexpr float CoarsestPngScale = 1.0f / 16;
constexpr float FinestPngScale = 64;

void AppendChunkNumber(Bytes& bytes, std::size_t number) {
  for (const int shift : {24, 16, 8, 0}) bytes.push_back(static_cast<std::uint8_t>(number >> shift));
}
}  // namespace

std::optional<Bytes> WithPngScale(std::span<const std::uint8_t> png, float scale) {
  if (png.size() < PngHeaderEnd || !AsText(png).starts_with("\x89PNG")) return std::nullopt;
  const std::string typeAndData = std::string(ScaleTypeAndKeyword) + ToText(scale);
  Bytes scaledPng(png.begin(), png.begin() + PngHeaderEnd);
  AppendChunkNumber(scaledPng, typeAndData.size() - ChunkTypeSize);
  scaledPng.insert(scaledPng.end(), typeAndData.begin(), typeAndData.end());
  AppendChunkNumber(scaledPng, Crc32(AsBytes(typeAndData)));
  scaledPng.insert(scaledPng.end(), png.begin() + PngHeaderEnd, png.end());
  return scaledPng;
}

std::optional<float> ReadPngScale(std::span<const std::uint8_t> png) {
  constexpr std::size_t ChunkTypeOffset = PngHeaderEnd + ChunkLengthSize;
  if (png.size() < ChunkTypeOffset) return std::nullopt;
  // The scale chunk is short enough for its length to fit into the last byte of the length field.
  const std::uint8_t lastByteOfLength = png[ChunkTypeOffset - 1];
  const std::string_view typeAndData = AsText(png).substr(ChunkTypeOffset, ChunkTypeSize + lastByteOfLength);
  if (!typeAndData.starts_with(ScaleTypeAndKeyword)) return std::nullopt;
  const float scale = ParseExactNumber<float>(typeAndData.substr(ScaleTypeAndKeyword.size())).value_or(0);
  return scale >= CoarsestPngScale && scale <= FinestPngScale ? std::optional(scale) : std::nullopt;
}

}  // namespace base
