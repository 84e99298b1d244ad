#include "Shadows/Comparators/LineEvidence.h"

namespace Velmora {

int CalculateLineWordsPixelCount(const CLineFragment& line)
{
    int count = 0;
    for (const auto& word : line.GetWordFragments())
        count += word->RasterInfo ? word->RasterInfo->BlackPixels : 0;
    return count;
}

}
