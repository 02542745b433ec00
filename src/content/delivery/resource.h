// What content delivery hands out, and the handle that tells how far a request for it is.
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
using SharedBytes = std::shared_ptr<const base::Bytes>;  // a copy of a large file would cost a frame
using ResourceBytes = std::map<std::string, SharedBytes>;
using ResourcePaths = std::map<std::string, base::Path>;

class VGASRequest {
 public:
  explicit VGASRequest(std::uint64_t id) : Id(id) {}

  const std::uint64_t Id;
  int Progress() const { return _progress; }  // 0..100; it only rises, and stays where a request fails
  void SetProgress(int progress) {
    if (progress > _progress) OnProgressChanged.Invoke(_progress = progress);
  }
  base::Signal<int> OnProgressChanged;

 private:
  int _progress = 0;
};

}  // namespace content
