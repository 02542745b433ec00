#include "base/gzip.h"

#include <gtest/gtest.h>

namespace base {
namespace {

Bytes ToBytes(std::string_view text) {
  return {text.begin(), text.end()};
}

TEST(Crc32, OfPiecesAndFilesIsThatOfTheWhole) {
  EXPECT_EQ(Crc32(ToBytes("123456789")), 0xCBF43926u);
  EXPECT_EQ(Crc32(ToBytes("6789"), Crc32(ToBytes("12345"))), 0xCBF43926u);
  EXPECT_EQ(Crc32({}, 5), 5u);
  const Path file = std::filesystem::temp_directory_path() / ("crc-" + std::to_string(getpid()));
  for (const std::size_t size : {0, 524288, 524289}) {
    Bytes bytes(size, 7);
    WriteFileSafely(file, bytes);
    EXPECT_EQ(Crc32OfFile(file), Crc32(bytes));
  }
  std::stop_source stop;
  stop.request_stop();
  EXPECT_FALSE(Crc32OfFile(file, stop.get_token()));
  DeleteFile(file);
  EXPECT_FALSE(Crc32OfFile(file));
  Bytes sealed = ToBytes("data1234");
  WriteCrcToEnd(sealed);
  EXPECT_TRUE(IsValidWithCrcAtEnd(sealed));
  sealed[1] ^= 1;
  EXPECT_FALSE(IsValidWithCrcAtEnd(sealed));
}

TEST(Gzip, UnpacksWhatWasPackedAndNoMoreThanAllowed) {
  for (const std::size_t size : {0, 1, 4096, 100000}) {
    const Bytes bytes(size, 'x');
    const Bytes packed = Compress(bytes);
    EXPECT_EQ(Decompress(packed, size), bytes);
    EXPECT_FALSE(size > 0 && Decompress(packed, size - 1));
    EXPECT_FALSE(Decompress(std::span(packed).first(packed.size() - 1)));
  }
  EXPECT_FALSE(Decompress({}));
  EXPECT_FALSE(Decompress(ToBytes("no gzip at all")));
  Bytes two = Compress(ToBytes("one "));
  const Bytes second = Compress(ToBytes("two"));
  two.insert(two.end(), second.begin(), second.end());
  EXPECT_EQ(Decompress(two), ToBytes("one two"));
}

}  // namespace
}  // namespace base
