#include "interface/media/handling.h"

#include "engine/core/errors.h"
#include "engine/core/log.h"

void handling::LogFailureOf(const std::function<void()>& work) {
  try {
    work();
  } catch (const std::exception& failure) {
    Log::Error(failure.what());
    Log::Error(TraceOf(failure));
    throw;
  }
}
