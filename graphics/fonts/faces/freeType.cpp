#include "graphics/fonts/faces/freeType.h"

#include <cstdlib>
#include <new>

#include FT_MODULE_H

#include "platform/memory/largeBuffers.h"

namespace folioport::graphics {
namespace {

// A CFF face with all ideographs fills nearly a megabyte of tables when it is opened, each of some hundred kilobytes.
// A larger block may be one that a damaged font asks for and never fills.
void* allocate(FT_Memory, long size) {
    constexpr long smallestTable = 1 << 15, largestTable = 1 << 20;
    void* const block = std::malloc(size);
    if (block && size >= smallestTable && size <= largestTable) takePagesAtOnce(block, size);
    return block;
}

void* reallocate(FT_Memory, long, long size, void* block) { return std::realloc(block, size); }

void release(FT_Memory, void* block) { std::free(block); }

}  // namespace

FreeTypeLibrary startFreeType() {
    static FT_MemoryRec_ memory{nullptr, allocate, release, reallocate};
    FT_Library library = nullptr;
    if (FT_New_Library(&memory, &library) != 0) throw std::bad_alloc();
    FT_Add_Default_Modules(library);
    FT_Set_Default_Properties(library);
    return {library, FT_Done_Library};
}

}  // namespace folioport::graphics
