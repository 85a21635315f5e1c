#pragma once
#include <memory>

// Tells an operation under way that nobody wants its result any more. The one made without a source
// never cancels. It stays usable after its source is gone, and a cancelled one stays cancelled.
class CancellationToken {
 public:
  CancellationToken() = default;
  bool IsCancelled() const;
  void ThrowIfCancelled() const;  // OperationCancelled

 private:
  friend class CancellationSource;
  struct State {
    bool cancelled = false;
    std::shared_ptr<const State> parent;
  };
  std::shared_ptr<const State> state_;
};

// Cancels the tokens that it gave out. Copies are the same source.
class CancellationSource {
 public:
  CancellationSource() : CancellationSource(CancellationToken()) {}
  explicit CancellationSource(const CancellationToken& linkedTo);  // cancelled with it, too

  void Cancel() { state_->cancelled = true; }
  bool IsCancelled() const { return GetToken().IsCancelled(); }
  CancellationToken GetToken() const;

 private:
  std::shared_ptr<CancellationToken::State> state_;
};
