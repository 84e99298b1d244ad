/*
 * Creates one analyzer for each requested kind and lets them work in turns. Each call of Analyze
 * gives one step to the analyzer with the highest level, and a reading that comes out raises the
 * bar for the others. Choosing and reporting the quality use the same test for who is out, so a
 * caller that loops while the quality is above the worst stops when nobody can go on.
 */
#include "TextColumnAnalysis/Arcs/OrArcAnalyzer.h"

#include "TextColumnAnalysis/Arcs/CaptionedObjectArcAnalyzer.h"
#include "TextColumnAnalysis/Arcs/EmptyArcAnalyzer.h"
#include "TextColumnAnalysis/Arcs/SingleObjectArcAnalyzer.h"
#include "TextColumnAnalysis/Arcs/TableArcAnalyzer.h"
#include "TextColumnAnalysis/Arcs/TextArcAnalyzer.h"
#include "TextColumnAnalysis/Arcs/UnknownChartArcAnalyzer.h"

namespace Velmora {

namespace {

// The pack is empty for classes that know their own kind, which gives T(arc), and holds one kind
// for the class that serves several, which gives T(kind, arc). Thus all creators have the same
// function type.
template<class T, TArcKind... Kind>
Vtl::CPtrOwner<CArcAnalyzer> create(const CArcArea& arc)
{
    return std::make_unique<T>(Kind..., arc);
}

// The order matters: of analyzers on the same level, the one listed first takes the step.
const struct {
    TArcKind Kind;
    Vtl::CPtrOwner<CArcAnalyzer> (*Create)(const CArcArea&);
} creators[] = {
    {AK_Text, create<CTextArcAnalyzer>},
    {AK_Table, create<CTableArcAnalyzer>},
    {AK_KnownChart, create<CSingleObjectArcAnalyzer, AK_KnownChart>},
    {AK_UnknownChart, create<CUnknownChartArcAnalyzer>},
    {AK_Picture, create<CSingleObjectArcAnalyzer, AK_Picture>},
    {AK_Screenshot, create<CSingleObjectArcAnalyzer, AK_Screenshot>},
    {AK_TableOfContents, create<CSingleObjectArcAnalyzer, AK_TableOfContents>},
    {AK_IndependentCellsAgglomerate, create<CSingleObjectArcAnalyzer, AK_IndependentCellsAgglomerate>},
    {AK_CaptionedObject, create<CCaptionedObjectArcAnalyzer>},
    {AK_Empty, create<CEmptyArcAnalyzer>},
};

}

COrArcAnalyzer::COrArcAnalyzer(
    const CColumnContext& context, const Vtl::CPtr<const Image::IRegion>& region, CArcKinds kinds)
{
    const CArcArea arc(context, region);
    // This leaves AK_Empty only if it was asked for. Otherwise no analyzer is created, and the
    // quality is the worst from the start.
    if (region->IsEmpty())
        kinds &= AK_Empty;
    for (const auto& [kind, createAnalyzer] : creators) {
        if (kinds.Has(kind))
            analyzers.Add(createAnalyzer(arc));
    }
}

CQuality COrArcAnalyzer::GetQuality() const
{
    CQuality best = CQuality::WorstQuality;
    for (const auto& analyzer : analyzers) {
        if (!isOut(*analyzer))
            best = std::max(best, analyzer->GetQuality());
    }
    return best;
}

CArcAnalysisResultPtr COrArcAnalyzer::Analyze(CCutOffIntervals& cutOffs)
{
    constexpr int competitionLevels = 256; // smaller differences count as none, and then the first kind goes on
    constexpr CQuality allowedLag(896);

    CArcAnalyzer* next = nullptr;
    // Starts below zero so that an analyzer whose small quality rounds to level 0 can still be
    // chosen.
    int nextLevel = -1;
    for (const auto& analyzer : analyzers) {
        const int level = InterpolateByQuality(0, competitionLevels, analyzer->GetQuality());
        if (!isOut(*analyzer) && level > nextLevel) {
            next = analyzer;
            nextLevel = level;
        }
    }
    const CArcAnalysisResultPtr result = next != nullptr ? next->Analyze(cutOffs) : nullptr;
    // As 512 is half, 896 is 7/8: a reading of 800 puts the bar at 700. The maximum keeps a later,
    // weaker reading from lowering it.
    if (result != nullptr)
        minQuality = std::max(minQuality, result->Quality * allowedLag);
    return result;
}

bool COrArcAnalyzer::isOut(const CArcAnalyzer& analyzer) const
{
    // The first test is needed while there is no reading yet, because nothing is less than the
    // initial bar. An analyzer exactly at the bar stays in.
    return analyzer.GetQuality() == CQuality::WorstQuality || analyzer.GetQuality() < minQuality;
}

}
