#include "TextColumnAnalysis/TextColumnAnalyzer.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

struct CTextColumnAnalyzer::CAnalysis {};

CTextColumnAnalyzer::CTextColumnAnalyzer(const CDocumentModelContext& context, CTextColumnAnalyzerOptions options)
    : context(context), options(std::move(options))
{
}
CTextColumnAnalyzer::~CTextColumnAnalyzer() = default;

CQuality CTextColumnAnalyzer::GetQualityBound() const
{
    return CQuality::WorstQuality;
}

std::optional<CAnalyzedColumn> CTextColumnAnalyzer::GetNextColumn(int)
{
    NotBuiltYet("TextColumnAnalyzer");
    return std::nullopt;
}

}
