/*
 * Puts the bytes of a PDF into a temporary folder, lets the qpdf program turn them into a second
 * file there, and answers the bytes of that one.
 */
#pragma once

#include <string>

#include <gtest/gtest.h>

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "tests/outputOf.h"

namespace folioport::pdfreader {

/// The file as qpdf writes it with these options.
inline std::string rewritten(const std::string& file, const std::string& options) {
    const TemporaryFolder folder{std::filesystem::path()};
    writeFile(folder.path() / "source.pdf", file);
    // Whatever outputOf answers fails the test, but an EXPECT lets the read below go on.
    EXPECT_EQ(outputOf("cd '" + folder.path().string() + "' && qpdf --no-warn --allow-weak-crypto " + options +
                       " source.pdf target.pdf"),
              "");
    return readFile(folder.path() / "target.pdf");
}

}  // namespace folioport::pdfreader
