/*
 * Records the last command and the number of transforms in a Log that the test owns, and passes
 * the calls on to the real renderer.
 */
#pragma once

#include "app/mediacontrols/lists/rendering/RarivAriderudaz.h"

namespace folioport::mediacontrols {

/// Renders as usual, and tells how often and what.
class CountingTransforms : public RarivAriderudaz {
public:
    struct Log {
        int count = 0;
        std::string command;
        bool fails = false;
    };
    explicit CountingTransforms(Log& log) : log_(log) {}

    bool SetXml(const std::string& command) override {
        log_.command = command;
        return RarivAriderudaz::SetXml(command);
    }
    bool Transform() override {
        ++log_.count;
        // With fails set, the attempt still counts, but nothing is rendered.
        return !log_.fails && RarivAriderudaz::Transform();
    }

private:
    Log& log_;
};

}  // namespace folioport::mediacontrols
