#pragma once

// Sets a flag for as long as it lives, also when an exception ends its scope or its task:
//   if (isSending_) co_return;
//   const Busy busy(isSending_);
class Busy {
 public:
  explicit Busy(bool& flag) : flag_(flag) { flag_ = true; }
  ~Busy() { flag_ = false; }
  Busy(const Busy&) = delete;

 private:
  bool& flag_;
};
