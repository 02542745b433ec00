// The types that content delivery returns, and a handle that shows a request's progress.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/files.h"
#include "base/signal.h"

namespace content {

using ResourceIds = std::vector<std::string>;
// The bytes are shared, because copying a large file could take as long as a whole frame.
using SharedBytes = std::shared_ptr<const base::Bytes>;
using ResourceBytes = std::map<std::string, SharedBytes>;
using ResourcePaths = std::map<std::string, base::Path>;

class VGASRequest {
 public:
  explicit VGASRequest(std::uint64_t id) : Id(id) {}

  const std::uint64_t Id;
  // The progress from 0 to 100. It never decreases, not even if the request fails.
  int Progress() const { return _progress; }
  void SetProgress(int progress) {
    if (progress <= _progress) return;
    _progress = progress;
    OnProgressChanged.Invoke(progress);
  }
  base::Signal<int> OnProgressChanged;

 private:
  int _progress = 0;
};

}  // namespace content
