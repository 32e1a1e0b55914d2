{
hero={level=40,skills={{level=5,tmplId=63101},{level=5,tmplId=65801}},soldiers=600,star=3,tmplId=514},
name="",
soldiers={{count=400,initpos=1,level=20,star=3,tmplId=1101},{count=400,initpos=2,level=20,star=3,tmplId=1202},{count=400,initpos=3,level=20,star=3,tmplId=1302},{count=400,initpos=4,level=20,star=3,tmplId=1403},{count=400,initpos=5,level=20,star=3,tmplId=1501}},
weapons={},
}
