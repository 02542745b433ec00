#include "base/checksum.h"

#include <gtest/gtest.h>

#include "tests/core/temporary_folder.h"

namespace base {
namespace {

TEST(Crc32, CanBeCalculatedInSteps) {
  constexpr std::uint32_t ExpectedCrc = 0xCBF43926;
  EXPECT_EQ(Crc32(AsBytes("123456789")), ExpectedCrc);
  EXPECT_EQ(Crc32(AsBytes("6789"), Crc32(AsBytes("12345"))), ExpectedCrc);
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
  Bytes dataWithCrc = {'d', 'a', 't', 'a', 0, 0, 0, 0};
  WriteCrcToEnd(dataWithCrc);
  EXPECT_TRUE(IsValidWithCrcAtEnd(dataWithCrc));
  dataWithCrc[1] ^= 1;
  EXPECT_FALSE(IsValidWithCrcAtEnd(dataWithCrc));
}

}  // namespace
}  // namespace base
