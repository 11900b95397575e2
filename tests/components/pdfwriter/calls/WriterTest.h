#pragma once

#include <tuple>

#include <gtest/gtest.h>

#include "interfaces/IPDFWriter.h"
#include "platform/object/create.h"
#include "tests/components/pdfwriter/SavedPdf.h"

#define EXPECT_OK(call) EXPECT_EQ(pdf->call, S_OK) << pdf->LastError()
/// `lastByte` of a code 0x800406NN.
#define EXPECT_REFUSED(call, lastByte) EXPECT_EQ(static_cast<std::uint32_t>(pdf->call), 0x80040600u + lastByte)

namespace folioport {

/// A writer with a document of one page.
class WriterTest : public testing::Test {
protected:
    WriterTest() {
        EXPECT_OK(CreatePDF());
        EXPECT_OK(SetPDFCompressionMode(15));
        EXPECT_OK(AddNewPage());
    }

    void save() {
        EXPECT_OK(SaveToFile(saved.path()));
        EXPECT_TRUE(saved.isSound());
    }

    /// What a getter answers: one value, or a tuple of them.
    template <class... Values>
    auto get(HRESULT (IPDFWriter::*getter)(Values&...)) {
        std::tuple<Values...> values;
        EXPECT_EQ(std::apply([&](Values&... value) { return (pdf.get()->*getter)(value...); }, values), S_OK);
        if constexpr (sizeof...(Values) == 1) {
            return std::get<0>(values);
        } else {
            return values;
        }
    }

    Ref<IPDFWriter> pdf = create<IPDFWriter>("CPDFWriter");
    SavedPdf saved;
};

}  // namespace folioport
