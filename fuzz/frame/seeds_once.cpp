// Passes each fuzz target its own seeds, without libFuzzer. Fails if a target rejects one, because it would
// then reject nearly all inputs that libFuzzer derives from it.
#include <cstdio>

#include "fuzz/frame/fuzz_target.h"

int main() {
  bool areAllAccepted = true;
  for (const fuzz::FuzzTarget& target : fuzz::ListFuzzTargets())
    for (std::size_t i = 0; i < target.seeds.size(); ++i) {
      const bool isAccepted = target.read(base::AsBytes(target.seeds[i]));
      if (isAccepted) continue;
      std::printf("%s rejects its seed %zu, which should be valid\n", target.name.c_str(), i + 1);
      areAllAccepted = false;
    }
  return areAllAccepted ? 0 : 1;
}
