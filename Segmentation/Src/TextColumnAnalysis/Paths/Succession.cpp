/*
 * Rates two neighbouring readings by the objects they hold and gives the best quality unless the
 * pair is doubtful. RateSuccession picks one case: two tables, a table next to text, or two tables
 * of contents; other pairs cost nothing. The paths generator multiplies the result into a path's
 * quality without weighting it by height, so a half here halves the whole path.
 */
#include "TextColumnAnalysis/Paths/Succession.h"

#include "Lines/WordRows.h"
#include "Tables/TableDocumentModelObject.h"
#include "Text/Lists/TableOfContentsDocumentModelObject.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

constexpr CQuality half(512);

// Null if the reading is anything else.
template<class T>
const T* getSingle(const CArcAnalysisResult& reading)
{
    // A table that shares its reading with other objects gives null too, and so escapes the rules
    // for tables.
    return reading.Objects.Size() == 1 ? dynamic_cast<const T*>(&*reading.Objects[0]) : nullptr;
}

CQuality rateTables(const CTableDocumentModelObject& upper, const CTableDocumentModelObject& lower)
{
    const auto hasRuledBorders = [](const CTableDocumentModelObject& table) {
        return table.GetTable().Structure->GetGrid().HasRuledBorders();
    };
    // A caption between the two, or ruled borders on both, marks them as separate tables. Captions
    // on the outer sides don't help.
    return upper.HasCaption(CS_Below) || lower.HasCaption(CS_Above) ||
                   (hasRuledBorders(upper) && hasRuledBorders(lower))
               ? CQuality::BestQuality
               : half;
}

// White between the columns of a table that goes on in the text is a chance gap of this text.
CQuality rateTableBesideText(const CTableDocumentModelObject& table, TSide farSide, const CArcAnalysisResult& text)
{
    const CTableGridStructure& grid = table.GetTable().Structure->GetGrid();
    const CTableSplitPoint* const farBorder = grid.GetBorder(farSide);
    if (farBorder != nullptr && farBorder->SplitPoint->IsExplicit())
        return CQuality::BestQuality;

    CLineDocumentModelObject::CFragments words;
    for (const auto& object : text.Objects) {
        if (const auto* const paragraph = dynamic_cast<const CParagraphDocumentModelObject*>(&*object)) {
            for (const auto& line : paragraph->GetLines())
                words.AppendArray(line->GetFragments());
        }
    }
    const CIntervals gaps = FindWordGaps(words);
    const auto& splitPoints = grid.GetVertical();
    const int count = static_cast<int>(std::ranges::count_if(splitPoints,
        [&](const auto& point) { return IntersectsSortedIntervals(gaps, GetColumns(point->SplitPoint->GetRect())); }));
    // Doubt needs many hits and also a large share of the split points. Up to 2 hits leave the
    // chance at its worst, so the result is the best quality; 5 hits of 5 make the chance certain,
    // and the result is half.
    const CQuality chance =
        CalculateAscendingQuality(count, 2, 5) * CalculateAscendingQuality(count, 0, splitPoints.Size());
    return half | !chance;
}

}

CQuality RateSuccession(const CArcAnalysisResult& upper, const CArcAnalysisResult& lower)
{
    const auto* const upperTable = getSingle<CTableDocumentModelObject>(upper);
    const auto* const lowerTable = getSingle<CTableDocumentModelObject>(lower);
    if (upperTable != nullptr && lowerTable != nullptr)
        return rateTables(*upperTable, *lowerTable);
    // The far side is the one turned away from the text: the bottom of a table below it, the top
    // of a table above it.
    if (lowerTable != nullptr && upper.Kind == AK_Text)
        return rateTableBesideText(*lowerTable, S_Bottom, upper);
    if (upperTable != nullptr && lower.Kind == AK_Text)
        return rateTableBesideText(*upperTable, S_Top, lower);
    const bool areTablesOfContents = getSingle<CTableOfContentsDocumentModelObject>(upper) != nullptr &&
                                     getSingle<CTableOfContentsDocumentModelObject>(lower) != nullptr;
    return areTablesOfContents ? half : CQuality::BestQuality;
}

}
