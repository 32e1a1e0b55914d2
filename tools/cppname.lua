-- The name of a column's function in the code. Names that are words of C++ end with a line.
local words = [[ and auto bool break case catch char class const continue default delete do double else enum explicit export extern false float for friend
    goto if inline int long namespace new not operator or private protected public register return short signed static struct switch template this throw
    true try typename union unsigned using virtual void while xor ]]
return function(column) return words:find("%f[%w_]" .. column .. "%f[^%w_]") and column .. "_" or column end
