#include "base/gzip.h"

#include <gtest/gtest.h>

#include "tests/core/temporary_folder.h"

namespace base {
namespace {

Bytes ToBytes(std::string_view text) {
  return {text.begin(), text.end()};
}

TEST(Crc32, CanBeCalculatedInSteps) {
  constexpr std::uint32_t ExpectedCrc = 0xCBF43926;
  EXPECT_EQ(Crc32(ToBytes("123456789")), ExpectedCrc);
  EXPECT_EQ(Crc32(ToBytes("6789"), Crc32(ToBytes("12345"))), ExpectedCrc);
  EXPECT_EQ(Crc32({}, ExpectedCrc), ExpectedCrc);
}

TEST(Crc32, OfAFileEqualsThatOfItsContent) {
  const core::TemporaryFolder folder;
  const Path file = folder.path / "file";
  constexpr std::size_t ManyWholeBlocks = 512 << 10;
  for (const std::size_t size : {std::size_t{0}, ManyWholeBlocks, ManyWholeBlocks + 1}) {
    const Bytes content(size, 'x');
    WriteFileSafely(file, content);
    EXPECT_EQ(Crc32OfFile(file), Crc32(content));
  }
  std::stop_source stop;
  stop.request_stop();
  EXPECT_FALSE(Crc32OfFile(file, stop.get_token()));
  EXPECT_FALSE(Crc32OfFile(folder.path / "missing"));
}

TEST(Crc32, AtTheEndOfTheDataRevealsChanges) {
  Bytes dataWithCrc = ToBytes("data1234");
  WriteCrcToEnd(dataWithCrc);
  EXPECT_TRUE(IsValidWithCrcAtEnd(dataWithCrc));
  dataWithCrc[1] ^= 1;
  EXPECT_FALSE(IsValidWithCrcAtEnd(dataWithCrc));
}

TEST(Gzip, RestoresDataUnlessItExceedsTheLimitOrIsIncomplete) {
  for (const std::size_t size : {0, 1, 4096, 100000}) {
    const Bytes data(size, 'x');
    const Bytes compressed = Compress(data);
    EXPECT_EQ(Decompress(compressed, size), data);
    EXPECT_FALSE(size > 0 && Decompress(compressed, size - 1));
    const auto incomplete = std::span(compressed).first(compressed.size() - 1);
    EXPECT_FALSE(Decompress(incomplete));
  }
  EXPECT_FALSE(Decompress({}));
  EXPECT_FALSE(Decompress(ToBytes("no gzip at all")));
}

TEST(Gzip, DecompressesConsecutiveStreams) {
  Bytes streams = Compress(ToBytes("one "));
  const Bytes secondStream = Compress(ToBytes("two"));
  streams.insert(streams.end(), secondStream.begin(), secondStream.end());
  EXPECT_EQ(Decompress(streams), ToBytes("one two"));
}

}  // namespace
}  // namespace base
