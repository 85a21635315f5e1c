#pragma once
#include "engine/core/cancellation.h"

// Whoever starts a long operation anew cancels the former one with its source.
namespace ThreadingUtilities {
inline void CancelAndDisposeTKS(CancellationSource source) { source.Cancel(); }
inline CancellationSource CancelDisposeAndReturnNewTKS(CancellationSource source) {
  source.Cancel();
  return {};
}
}  // namespace ThreadingUtilities
