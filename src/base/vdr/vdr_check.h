// Whether a package has arrived as it was sent. The readers can't tell: they only look at what is asked for.
#pragma once

#include "base/vdr/vdr_format.h"

namespace base {

// Any number of headers may point at the same few bytes, and these may unpack to many. So the resources of a
// package together may only be so much longer than it is; with more it is refused.
constexpr std::uint64_t LongestUnpacked(const VdrSource& package) {
  return (16 << 20) + 16 * package.size;
}

// True for what begins as a package, but is cut or has a resource whose gzip checksum is wrong. It reads all
// of it, so it belongs on a worker; it logs nothing.
bool IsDamagedVdr(const VdrSource& source);
// False also for what is no package at all.
bool IsWholeVdr(const VdrSource& source);

}  // namespace base
