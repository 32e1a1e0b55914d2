-- The game's colours. The art kit uses these names. Layouts use the "#hex" values listed in docs/art.md.
return {
    ink = "#161a24",     -- outlines, the darkest background
    night = "#212838",   -- backgrounds behind panels
    slate = "#2e384c",   -- panels
    steel = "#3e4b64",   -- boards and rows on panels
    iron = "#5c6b87",    -- edges, disabled elements
    mist = "#9aa8c0",    -- secondary text on dark backgrounds
    cloud = "#d5dde9",   -- light lines and marks
    white = "#ffffff",   -- pictures that are tinted at run time
    cream = "#f7ecd3",   -- primary text on dark backgrounds, light boards
    sand = "#dcc595",    -- edges of light boards
    bark = "#6b4b32",    -- text on light boards, wood
    gold = "#f2bb4a",    -- recommended actions, prices
    amber = "#c17f23",   -- the shadow side of gold
    sky = "#5aa6d6",     -- ordinary buttons, information
    sea = "#2c6a96",
    rose = "#e0614a",    -- danger, refusal, red dots
    wine = "#9b3327",
    leaf = "#6cbf74",    -- success, growth, health
    pine = "#35784a",
    plum = "#a678dd",    -- rare things, magic
    grape = "#6b43a0",

    -- Required values, not to be changed: names of tabs, and the six countries
    tabname = "#8ac1ff", chosentab = "#105682",
    country1 = "#ff0000", country2 = "#00ff00", country3 = "#0000ff", country4 = "#00ffff", country5 = "#ff00ff", country6 = "#ffff00",

    -- Colours of the six countries' flags, and of the rings and name plates of their cities
    banner1 = "#cf3d34", banner2 = "#3fa64b", banner3 = "#3566c9", banner4 = "#2fb1b5", banner5 = "#b651b8", banner6 = "#e3bb34",
}
