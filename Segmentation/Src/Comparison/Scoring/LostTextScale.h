#pragma once

#include "Context/DocumentModelContext.h"

namespace Velmora {

// Weighs the text of the context's region that an instance leaves out. A sure word weighs about as much as it has
// letters, a doubtful one less, down to nothing.
class CLostTextScale {
public:
    explicit CLostTextScale(const CDocumentModelContext& context); // its page must outlive the scale

    // Of all words that aren't covered in full.
    int WeighOutside(const Image::IRegion& covered) const;

private:
    struct CWeighedWord {
        const CWordFragment* Word;
        int Weight; // above 0
    };

    void addWords(const CWordFragments& fragments, const CSRect& rect);

    const Vtl::CPtr<const Image::IRegion> region;
    Vtl::CArray<CWeighedWord> words;
};

}
