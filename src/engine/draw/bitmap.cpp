#include "engine/draw/bitmap.h"

#include <jpeglib.h>
#include <png.h>

#include <csetjmp>
#include <cstdio>

#include "engine/draw/plain_png.h"

namespace engine {

namespace {
constexpr int DefaultRowStride = 0;  // tells the PNG library that there are no gaps between rows

bool IsSizeAllowed(std::uint64_t width, std::uint64_t height) {
  return width > 0 && height > 0 && width <= Bitmap::MaxSide && height <= Bitmap::MaxSide;
}

Bitmap MakeBitmap(std::uint64_t width, std::uint64_t height) {
  Bitmap bitmap{static_cast<int>(width), static_cast<int>(height), {}};
  bitmap.rgba.resize(width * height * 4);
  return bitmap;
}

std::optional<Bitmap> DecodePng(std::span<const std::uint8_t> file) {
  if (auto plainBitmap = DecodePlainPng(file)) return plainBitmap;
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return std::nullopt;
  if (!IsSizeAllowed(image.width, image.height)) {
    png_image_free(&image);
    return std::nullopt;
  }
  image.format = PNG_FORMAT_RGBA;
  Bitmap bitmap = MakeBitmap(image.width, image.height);
  if (!png_image_finish_read(&image, nullptr, bitmap.rgba.data(), DefaultRowStride, nullptr))
    return std::nullopt;
  return bitmap;
}

// On an error, the JPEG library calls Fail, which jumps back to setjmp without running destructors.
// Therefore, functions that call setjmp must not have local objects with destructors.
struct JpegReader {
  jpeg_decompress_struct info{};
  jpeg_error_mgr errors{};
  std::jmp_buf onError{};

  static void Fail(j_common_ptr info) {
    std::longjmp(static_cast<JpegReader*>(info->client_data)->onError, 1);
  }

  bool ReadHeader(std::span<const std::uint8_t> file) {
    info.err = jpeg_std_error(&errors);
    errors.error_exit = Fail;
    errors.output_message = [](j_common_ptr) {};
    info.client_data = this;
    if (setjmp(onError)) return false;
    jpeg_create_decompress(&info);
    jpeg_mem_src(&info, file.data(), file.size());
    return jpeg_read_header(&info, TRUE) == JPEG_HEADER_OK &&
           IsSizeAllowed(info.image_width, info.image_height);
  }

  bool ReadRows(std::uint8_t* rgba) {
    if (setjmp(onError)) return false;
    info.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&info);
    while (info.output_scanline < info.output_height) {
      JSAMPROW row = rgba + static_cast<std::size_t>(info.output_scanline) * info.output_width * 4;
      jpeg_read_scanlines(&info, &row, 1);
    }
    // If the file is incomplete, the library only reports a warning and fills the rest of the picture with
    // grey.
    return errors.num_warnings == 0 && jpeg_finish_decompress(&info);
  }

  ~JpegReader() { jpeg_destroy_decompress(&info); }
};

std::optional<Bitmap> DecodeJpeg(std::span<const std::uint8_t> file) {
  JpegReader reader;
  if (!reader.ReadHeader(file)) return std::nullopt;
  Bitmap bitmap = MakeBitmap(reader.info.image_width, reader.info.image_height);
  if (!reader.ReadRows(bitmap.rgba.data())) return std::nullopt;
  return bitmap;
}
}  // namespace

std::optional<Bitmap> DecodeBitmap(std::span<const std::uint8_t> file) {
  const bool isJpeg = file.size() > 2 && file[0] == 0xFF && file[1] == 0xD8;
  return isJpeg ? DecodeJpeg(file) : DecodePng(file);
}

std::vector<std::uint8_t> EncodePng(const Bitmap& bitmap) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<png_uint_32>(bitmap.width);
  image.height = static_cast<png_uint_32>(bitmap.height);
  image.format = PNG_FORMAT_RGBA;
  image.flags = PNG_IMAGE_FLAG_FAST;
  constexpr int KeepsBitDepth = 0;
  const std::uint8_t* rgba = bitmap.rgba.data();
  png_alloc_size_t size = 0;
  if (!png_image_write_get_memory_size(image, size, KeepsBitDepth, rgba, DefaultRowStride, nullptr))
    return {};
  std::vector<std::uint8_t> file(size);
  if (!png_image_write_to_memory(&image, file.data(), &size, KeepsBitDepth, rgba, DefaultRowStride, nullptr))
    return {};
  file.resize(size);
  return file;
}

}  // namespace engine
