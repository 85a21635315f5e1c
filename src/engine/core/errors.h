#pragma once
#include <exception>
#include <source_location>
#include <stdexcept>
#include <string>

// What this system throws. If another failure led to it, its message ends with that one's.
class Error : public std::runtime_error {
 public:
  explicit Error(const std::string& message = "", std::exception_ptr innerFailure = nullptr,
                 std::source_location place = std::source_location::current());

  std::exception_ptr inner;
  std::string trace;  // the file and line that threw it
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

// The message of any failure and where it was thrown, for a log line.
std::string MessageOf(const std::exception_ptr& failure);
std::string TraceOf(const std::exception& failure);
