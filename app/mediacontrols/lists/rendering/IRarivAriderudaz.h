#pragma once

#include <QImage>
#include <string>

namespace folioport::mediacontrols {

/// Makes one picture of others by a command: XML whose elements are steps. Every call answers whether it could be done.
class IRarivAriderudaz {
public:
    virtual ~IRarivAriderudaz() = default;

    /// The moment of the steps' timelines.
    virtual bool SetTime(double time) = 0;
    virtual bool SetXml(const std::string& command) = 0;
    virtual bool SetSource(int index, const QImage& picture) = 0;
    virtual bool Transform() = 0;
    /// Null when there is none.
    virtual QImage GetResult(int index) const = 0;
};

}  // namespace folioport::mediacontrols
