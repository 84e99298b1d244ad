/*
 * Copies an ICU set into a set of 16-bit characters, item by item. What doesn't fit into one unit
 * is left out.
 */
#include "Platform/Language/Src/IcuSet.h"

#include <algorithm>

namespace Glossaro {

Vtl::CUnicodeSet ToUnicodeSet(const CIcuSet& set)
{
    Vtl::CUnicodeSet result;
    for (int i = 0; i < uset_getItemCount(set.get()); ++i) {
        UChar32 first = 0, last = 0;
        UChar text[100];
        UErrorCode status = U_ZERO_ERROR;
        // Either a range of characters, or a text and its length.
        const int length = uset_getItem(set.get(), i, &first, &last, text, std::size(text), &status);
        // A text longer than the buffer ends here and is skipped.
        if (U_FAILURE(status))
            continue;
        if (length == 0) {
            // A range wholly above U+FFFF gives no round at all.
            for (UChar32 character = first; character <= std::min(last, 0xFFFF); ++character)
                result.Add(static_cast<char16_t>(character));
        }
        for (const UChar unit : std::u16string_view(text, length)) {
            // Half of a surrogate pair is no character of its own.
            if (!U16_IS_SURROGATE(unit))
                result.Add(unit);
        }
    }
    return result;
}

}
