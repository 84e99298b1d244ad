/*
 * Rates a structure of columns and, if it is worth anything, makes the document model instance
 * from it. The quality grows in stages: the parts, the geometry and the quality earned by the
 * finder are multiplied, the sides are weighed in, a bonus for alignment may follow, and the
 * content has the last word. At several stages the worst quality ends the work with null, which
 * spares the later and unneeded steps.
 */
#include "MultiColumn/InstanceAssembly.h"

#include "MultiColumn/Quality/ColumnsContentQuality.h"
#include "MultiColumn/Quality/ColumnsStructureQuality.h"

#include <climits>

namespace Velmora {

namespace {

// Areas are summed in 64 bits; a sum that an int can't hold is capped rather than wrapped round.
int toWeight(long long weight)
{
    return static_cast<int>(std::min<long long>(weight, INT_MAX));
}

// The structure is no better than its worst part. An incut weighs by its size against the mean column.
CQuality combineParts(const CColumnsStructure& structure)
{
    constexpr int columnWeight = 4;
    Vtl::CArray<CQualityPerPiece> pieces;
    long long columnsArea = 0;
    for (const auto& column : structure.Columns) {
        pieces.Add({column->GetQuality(), columnWeight});
        columnsArea += column->GetRegion()->GetArea();
    }
    for (const CAnalyzedIncut& incut : structure.Incuts) {
        // An incut half as large as the mean column gets half a column's weight: with three
        // columns of 300000 pixels in all and an incut of 50000, 3 * 50000 * 4 / 300000 = 2. The
        // columns must cover some area, as it is the divisor.
        const long long weight = structure.Columns.Size() * GetArea(incut.Incut.Rect) * columnWeight / columnsArea;
        // At least 1, since the division gives 0 for a small incut, which would then not count.
        pieces.Add({incut.Instance->GetQuality(), toWeight(std::max(weight, 1LL))});
    }
    return CQuality::CombineGeometricQualities(pieces);
}

int calculateWeight(const CColumnsStructure& structure)
{
    long long weight = 0;
    for (const auto& column : structure.Columns)
        weight += GetArea(column->GetRect());
    for (const CAnalyzedIncut& incut : structure.Incuts)
        weight += incut.Instance->GetCoveredRegion()->GetArea();
    return toWeight(weight);
}

// What reads badly above or below the columns counts more than its size.
CQualityPerPiece getSidePiece(const CDocumentModelInstance& instance)
{
    constexpr CQuality bad(460), doubtful(512);
    const CQuality quality = instance.GetQuality();
    // A side below 460 weighs eight times its area, one from 460 to 511 four times.
    const int factor = quality < bad ? 8 : quality < doubtful ? 4 : 1;
    return {quality, toWeight(factor * instance.GetCoveredRegion()->GetArea())};
}

CQuality getAlignmentBonus(TTextAlignment alignment)
{
    switch (alignment) {
    case TA_Left:
        return CQuality(128);
    case TA_LeftAndRight:
        return CQuality(341);
    case TA_Right:
    case TA_Center:
        return CQuality(64);
    default:
        return CQuality::WorstQuality;
    }
}

}

Vtl::CPtr<CMultyColumnDocumentModelInstance> BuildInstance(const CDocumentModelGenerator& generator,
    const CColumnedRegion& region, CColumnsStructure structure, CQuality baseQuality)
{
    constexpr CQuality minQualityForBonus(256);
    if (baseQuality == CQuality::WorstQuality)
        return nullptr;
    const CQuality partsQuality = combineParts(structure);
    if (partsQuality == CQuality::WorstQuality)
        return nullptr;
    const CColumnsStructureQuality geometry = CalculateStructureQuality(region, structure);
    if (geometry.Quality == CQuality::WorstQuality)
        return nullptr;

    const CQuality columnsQuality = baseQuality * (partsQuality * geometry.Quality);
    Vtl::CArray<CQualityPerPiece> pieces(1, {columnsQuality, calculateWeight(structure)});
    for (const auto& side : {structure.UpperInstance, structure.LowerInstance}) {
        if (side)
            pieces.Add(getSidePiece(*side));
    }
    CQuality quality = CQuality::CombineQualities(pieces);
    // Judged by the columns alone, so that a well-read title can't earn them the bonus.
    if (columnsQuality >= minQualityForBonus)
        quality = quality | getAlignmentBonus(geometry.Alignment);
    quality = CalculateContentQuality(region, structure) * quality;
    if (quality == CQuality::WorstQuality)
        return nullptr;
    // The structure is emptied here, so whatever reads it has to come before.
    return new CMultyColumnDocumentModelInstance(generator, quality,
        {structure.Columns.begin(), structure.Columns.end()}, std::move(structure.Incuts),
        std::move(structure.UpperInstance), std::move(structure.LowerInstance));
}

}
