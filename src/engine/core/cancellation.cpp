#include "engine/core/cancellation.h"

#include "engine/core/errors.h"

bool CancellationToken::IsCancelled() const {
  for (auto state = state_; state; state = state->parent) {
    if (state->cancelled) return true;
  }
  return false;
}
void CancellationToken::ThrowIfCancelled() const {
  if (IsCancelled()) throw OperationCancelled("the operation was cancelled");
}

CancellationSource::CancellationSource(const CancellationToken& linkedTo)
    : state_(std::make_shared<CancellationToken::State>()) {
  state_->parent = linkedTo.state_;
}
CancellationToken CancellationSource::GetToken() const {
  CancellationToken token;
  token.state_ = state_;
  return token;
}
