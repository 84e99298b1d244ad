/*
 * Packs up to 31 flags behind a word count, and raises the bad-archive error on what doesn't fit.
 */
#include "Context/FlagsArchive.h"

#include "Platform/Vantle/Errors.h"

namespace Velmora {

void StoreFlags(Vtl::CArchive& archive, unsigned flags, int bitCount)
{
    flags &= (1u << bitCount) - 1;
    archive << (flags != 0 ? 1 : 0);
    if (flags != 0)
        archive << flags;
}

void LoadFlags(Vtl::CArchive& archive, unsigned& flags, int bitCount)
{
    flags = 0;
    int wordCount = 0;
    archive >> wordCount;
    CheckArchive(wordCount >= 0, archive);
    for (int i = 0; i < wordCount; ++i) {
        unsigned word = 0;
        archive >> word;
        // Later words may hold only zeros: with bitCount 13, known is 0x1FFF for the first word
        // and 0 for the next.
        const unsigned known = i == 0 ? (1u << bitCount) - 1 : 0;
        flags |= word & known;
        CheckArchive((word & ~known) == 0, archive);
    }
}

void CheckArchive(bool isGood, const Vtl::CArchive& archive)
{
    if (!isGood)
        Vtl::GenerateCheck(Vtl::ERR_BAD_ARCHIVE, archive.UnicodeName());
}

}
