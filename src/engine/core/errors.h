#pragma once
#include <exception>
#include <stdexcept>
#include <string>

// What this system throws: a message, the failure that led to it if there is one, and a trace of
// where it happened, which may be empty.
class Error : public std::runtime_error {
 public:
  Error() : Error("") {}
  explicit Error(const std::string& message, std::exception_ptr innerFailure = nullptr)
      : std::runtime_error(message), inner(std::move(innerFailure)) {}

  std::exception_ptr inner;
  std::string trace;
};

// A kind of Error with its constructors.
#define ERROR_KIND(Name, Base) \
  class Name : public Base {   \
   public:                     \
    using Base::Base;          \
  }

ERROR_KIND(OperationCancelled, Error);
ERROR_KIND(TaskCancelled, OperationCancelled);
ERROR_KIND(FileNotFound, Error);
ERROR_KIND(MalformedAddress, Error);
ERROR_KIND(TimedOut, Error);
ERROR_KIND(NotSupported, Error);
ERROR_KIND(CipherFailure, Error);
ERROR_KIND(InvalidData, Error);  // bytes or text that are not what they should be

// The message of any failure, for a log line.
std::string MessageOf(const std::exception_ptr& failure);
