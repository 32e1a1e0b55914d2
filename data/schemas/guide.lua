return {
    openfunc = "index value0 value1 value2 value3",
    guide = "tmplId",
    task = "tmplId value completeTmplId",
    chapter = "tmplId",
    plot = "cityPlotId mapPlotId worldPlotId combatPlotId",
    lsTempData = "type param value",
}
