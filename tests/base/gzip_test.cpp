#include "base/gzip.h"

#include <gtest/gtest.h>

namespace base {
namespace {

Bytes ToBytes(std::string_view text) {
  return {text.begin(), text.end()};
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
