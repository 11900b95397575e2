#pragma once

#include <exception>
#include <filesystem>
#include <string>
#include <utility>

#include "platform/object/Result.h"

namespace folioport {

/// What goes wrong inside a component; the interface method answers its code and keeps its text.
class Failure : public std::exception {
public:
    Failure(HRESULT code, std::string text) : code_(code), text_(std::move(text)) {}

    HRESULT code() const noexcept { return code_; }
    const std::string& text() const noexcept { return text_; }
    const char* what() const noexcept override { return text_.c_str(); }

private:
    HRESULT code_;
    std::string text_;
};

/// Ends the work after a listener or a stop request cancelled it; answered as E_ABORT.
class Cancelled : public std::exception {
public:
    const char* what() const noexcept override { return "cancelled"; }
};

/// The exception that is being handled, as a code and a text.
Failure currentFailure();

/// Answers what `work` returns; a failure in it gets another code.
template <class Work>
auto withCode(HRESULT code, Work&& work) {
    try {
        return work();
    } catch (const Failure& failure) {
        throw Failure(code, failure.text());
    }
}

/// The failure for a system call on a file: errorFileAccess, "PATH: reason" (the reason of `error`, an errno value).
Failure fileFailure(const std::filesystem::path& path, int error);

}  // namespace folioport
